import type { Ref } from 'vue'
import { t } from '@/locale'
import { RequestError } from '@/signin/failure'
import { renew } from '@/utils/sources'
import { traceOfNew } from '@/utils/traceOfNew'
import { useWrite, type Stored } from '@/utils/useWrite'

interface Steps<Content> {
  /** The kind of record, used in the keys for `write`. */
  name: string
  /** Empty until the first save. */
  id: Ref<string | undefined>
  /** Saves the content and returns the id. With an `id`, it replaces that record. */
  save(content: Content, id?: string): Promise<string>
  /** Called when the content has been saved and only the submission is left. */
  saved?(): void
  submit(id: string): Promise<unknown>
  /** The saved record, which is read again before it is changed, and whether it is still a draft. */
  stored(id: string): Required<Pick<Stored, 'over' | 'open'>>
  /** The newest saved records that have not been submitted. */
  drafts(): Promise<(Content & { id: string })[]>
  /** Names a new record for the user. */
  nameOf(record: Content): string
  /** A text that is equal for a record and its row in `drafts`. */
  likeness(record: Content): string
  /** A text that tells a record from a colleague's, for the user's input or the full record. */
  contentOf(record: Content): string
  /** Loads the full record. */
  full(id: string): Promise<Content | null | undefined>
  /** False if the user has changed something that cannot be changed in a saved record. */
  canSaveOver?(draft: Content, content: Content): boolean
}

/**
 * Saves and submits a record with one tap. If one of the calls fails or gets no answer, the next tap continues with the
 * same record. The content is a function, since it may contain what was just read of the saved record.
 */
export function useSaveAndSubmit<Content>({
  name,
  id,
  save,
  saved,
  submit,
  stored,
  drafts,
  nameOf,
  likeness,
  contentOf,
  full,
  canSaveOver = () => true,
}: Steps<Content>) {
  const write = useWrite()
  const store = async (content: Content) => void (id.value = await save(content, id.value))

  const create = (content: () => Content) =>
    write(store, content, {
      key: `new ${name}`,
      name: nameOf(content()),
      ...traceOfNew({
        about: () => ({ likeness: likeness(content()), content: contentOf(content()) }),
        rows: drafts,
        idOf: draft => draft.id,
        match: (draft, sent) => likeness(draft) === sent.likeness && draft,
        async isOwn(draft, sent) {
          const found = await full(draft.id)
          return !!found && contentOf(found) === sent.content
        },
      }),
      adopt(draft) {
        if (canSaveOver(draft, content())) id.value = draft.id
        return true
      },
    })

  /** Saves over the record that the user has opened or that an earlier try has created. */
  async function change(content: () => Content, id: string) {
    const now = () => contentOf(content())
    await write(store, content, {
      ...stored(id),
      key: `${name} ${id}`,
      sees: now,
      before: now,
      async arrived(sent) {
        const found = await full(id)
        return !!found && contentOf(found) === sent
      },
    })
  }

  return async (content: () => Content) => {
    await (id.value ? change(content, id.value) : create(content))
    saved?.()
    const { over, open } = stored(id.value!)
    await write(submit, id.value!, {
      key: `${name} ${id.value}`,
      async arrived() {
        const unread = await renew(...[over].flat())
        if (unread) throw unread.error ?? new RequestError(0, t('app.noData'))
        return !open()
      },
    })
  }
}
