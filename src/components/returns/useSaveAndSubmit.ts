import type { Ref } from 'vue'
import { traceOfNew } from '@/utils/traceOfNew'
import { useLatest } from '@/utils/useLatest'
import { useWrite } from '@/utils/useWrite'

interface Steps<Content> {
  /** The kind of record, used in the keys for `write`. */
  name: string
  /** Empty until the first save. */
  id: Ref<string | undefined>
  /** Saves the content and returns the id. With an `id`, it replaces that record. */
  save(content: Content, id?: string): Promise<string>
  submit(id: string): Promise<unknown>
  isSubmitted(id: string): Promise<boolean>
  /** The newest saved records that have not been submitted. */
  drafts(): Promise<(Content & { id: string })[]>
  /** A text that is equal for a record and its row in `drafts`. */
  likeness(record: Content): string
  /** False if the user has changed something that cannot be changed in a saved record. */
  canSaveOver?(draft: Content, content: Content): boolean
}

/**
 * Saves and submits a record with one tap. If one of the calls fails or gets no answer, the next tap continues with the
 * same record.
 */
export function useSaveAndSubmit<Content>({
  name,
  id,
  save,
  submit,
  isSubmitted,
  drafts,
  likeness,
  canSaveOver = () => true,
}: Steps<Content>) {
  const write = useWrite()
  const store = async (content: Content) => void (id.value = await save(content, id.value))

  const create = (content: Content) =>
    write(store, content, {
      key: `new ${name}`,
      ...traceOfNew({
        about: () => likeness(content),
        rows: drafts,
        idOf: draft => draft.id,
        match: (draft, sent) => likeness(draft) === sent && draft,
      }),
      adopt: draft => canSaveOver(draft, content) && !!(id.value = draft.id),
    })

  return async (content: Content) => {
    const isNew = !id.value
    if (isNew) await create(content)
    const saved = id.value!
    async function send() {
      if (!isNew) await store(content)
      return submit(saved)
    }
    const submitted = useLatest(() => isSubmitted(saved))
    await write(send, content, {
      key: `${name} ${saved}`,
      over: submitted,
      open: () => !submitted.data,
      step: 'submit',
    })
  }
}
