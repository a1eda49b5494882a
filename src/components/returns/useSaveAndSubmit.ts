import type { Ref } from 'vue'
import { traceOfNew } from '@/utils/traceOfNew'
import { useLatest } from '@/utils/useLatest'
import { useWrite } from '@/utils/useWrite'

interface Steps<Content> {
  /** The kind of record, which goes into the keys given to `write`. */
  name: string
  /** Empty until the first save. */
  id: Ref<string | undefined>
  /** Gives the id; with one, it saves over that record. */
  save(content: Content, id?: string): Promise<string>
  submit(id: string): Promise<unknown>
  isSubmitted(id: string): Promise<boolean>
  /** The newest records that are saved and not submitted. */
  drafts(): Promise<(Content & { id: string })[]>
  /** A text that is the same for a record and for its row in `drafts`. */
  likeness(record: Content): string
  /** False where the user has since changed what a stored record cannot change. */
  canSaveOver?(draft: Content, content: Content): boolean
}

/**
 * Saves a record and submits it with one tap. Whichever of the two calls fails or loses its answer, the next tap goes on
 * with the same record.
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
