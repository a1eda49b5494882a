/*
 * Tests the parts of a record's edit pages together: a child list with pages, sections that
 * validate, photos of a card's two sides, and the validity of a document. Sheets, camera, upload
 * and text recognition are mocked, and the shared `user` object tells the mocks what is entered,
 * photographed or lost. Tests that depend on one of its fields set it first, because values stay
 * from one test to the next.
 */
import { expect, it, vi } from 'vitest'
import { createApp, h, reactive, ref, type Ref } from 'vue'
import { photoField } from './photoField'
import { useChildList } from './useChildList'
import { useDraft } from '@/utils/useDraft'
import { useSections } from './useSections'
import { validityFields } from './validityFields'
import { inComponent } from '../../../tests/inComponent'
import type { FormQuestion } from '@/components/form/FormSheet.vue'
import FormRows from '@/components/form/FormRows.vue'
import { useForm } from '@/components/form/useForm'
import { i18n } from '@/locale'
import { Cancelled, hideMessage, notice } from '@/shell/message'
import { RequestError } from '@/signin/request'
import { useLatest } from '@/utils/useLatest'
import { flushPending } from '@/utils/usePending'

type Row = { id?: string; name?: string; isDefault?: boolean }

/**
 * Hoisted, because the calls of `vi.mock` are moved above the imports and their factories refer to
 * this object.
 */
const user = vi.hoisted(() => ({ enters: {} as object, photos: [] as string[], loses: [] as string[] }))
// Stands for a sheet that the user fills in and saves at once. It returns the result of `save`, so
// a refused save rejects the edit.
vi.mock('@/components/form/fillIn', () => ({
  fillIn: ({ record, save }: FormQuestion<Row>) => save!({ ...record, ...user.enters }),
}))
vi.mock('@/shell/media', () => ({
  chooseImages: async () => user.photos.map(name => new File([''], name)),
  compressImage: async (file: File) => file,
}))
// The file's name becomes its address, which lets a test recognise each photo in the record.
vi.mock('@/api/resource', () => ({
  async uploadToOss({ file: { name } }: { file: File }) {
    if (user.loses.includes(name)) throw new RequestError(0, 'lost')
    return { data: { url: name } }
  },
}))
vi.mock('@/api/external', () => ({
  async requestOcr({ taskItem: [task] }: { taskItem: { url: string }[] }) {
    if (task!.url === 'blur') throw new RequestError(0, 'lost')
    // The address without its first digit is the side that was recognised, so "back1" and "back2"
    // are both "back". Only "front" yields a name.
    const card = { type: task!.url.replace(/\d/, ''), name: task!.url === 'front' ? '王海涛' : '' }
    return [card, { type: 'front', name: 'of another card' }]
  },
}))

it('keeps edits and removals when further pages come, or the same ones again', async () => {
  // Twelve rows, of which the one with id 2 is the default.
  const stored = Array.from({ length: 12 }, (_, at): Row => ({ id: `${at}`, isDefault: at === 2 }))
  const { result: list } = inComponent(() =>
    useChildList<Row>(
      { load: async ({ current, size }) => stored.slice((current - 1) * size, current * size) },
      () => ({
        name: '地址',
        facts: [],
        texts: { ask: '' },
        // Refuses a name that another row has, and otherwise keeps at most one default by changing
        // the other rows.
        beforeSave(row, others) {
          if (others.some(({ name }) => name === row.name)) return '名称重复'
          if (row.isDefault) others.forEach(other => (other.isDefault = false))
        },
      }),
    ),
  )
  await list.pages!.more()
  // The empty `ask` in the texts lets this go through without a question.
  await list.remove(list.entries[0]!)
  user.enters = { name: 'new', isDefault: true }
  await list.edit()
  // The new row is at the top, so this is the row with id 1. It would get the name "new" a second
  // time and is refused.
  await expect(list.edit(list.entries[1])).rejects.toThrow()
  expect(notice.value?.text).toBe('名称重复')
  await list.pages!.refresh()
  await list.pages!.more()

  // Row 0 stays removed and row 2 is no longer the default, although both were loaded again.
  expect(list.rows.slice(0, 3)).toEqual([user.enters, stored[1], { id: '2', isDefault: false }])
  // Twelve rows less one removed plus one added are twelve. The loaded object still has its
  // default, so the list must have changed a copy.
  expect([list.rows.length, [...list.removed], stored[2]!.isDefault]).toEqual([12, ['0'], true])
})

it('waits for a section that loads by itself, and shows the first that fails', async () => {
  // Set when the source starts to load, so that the test decides when the answer comes.
  let answer!: (row: Row) => void
  const { result } = inComponent(() => {
    const source = useLatest(() => new Promise<Row>(resolve => (answer = resolve)))
    void source.load()
    const draft = useDraft(
      () => source.data,
      loaded => ({ name: 'not loaded', ...loaded }),
    )
    const form = useForm(draft, () => [{ name: 'name', label: '名称', required: '请输入名称' }])
    const sections = useSections(
      () => [
        { key: 'first', title: '' },
        { key: 'agent', title: '', form, source },
      ],
      { rules: () => [draft.edited && ['first', '不能修改']] },
    )
    return { sections, draft }
  })
  // Validation starts before the answer. If it did not wait, it would check the name "not loaded"
  // and pass.
  const checking = result.sections.validate()
  answer({ name: '' })
  await expect(checking).rejects.toThrow('请输入名称')
  expect(result.sections.active).toBe('agent')

  // The name now satisfies the form, but the draft counts as edited, so the rule for the first
  // section fails instead.
  result.draft.value.name = '远途'
  await expect(result.sections.validate()).rejects.toThrow('不能修改')
  expect(result.sections.active).toBe('first')
})

/**
 * Draws one field with a slot for each side in a real form, so that the tests click what a user
 * would click.
 */
async function drawCard(record: Ref<Record<string, string>>) {
  const slots = (['front', 'back'] as const).map(name => ({ name, cardType: `id-card-${name}` as const }))
  const root = document.createElement('div')
  function setup() {
    const form = useForm(record, () => [
      photoField(
        record.value,
        { label: '' },
        { slots, together: true, findsSide: true, read: ({ name }) => ({ name }), texts: { filled: 'read' } },
      ),
    ])
    return () => h(FormRows, { form })
  }
  createApp({ setup }).use(i18n).mount(root)
  // Vue ignores a click in the same millisecond in which its listener was added
  await settled()
  return root
}
/**
 * A timer runs after the promises that are already settled, which gives the mocked steps time to
 * finish.
 */
const settled = () => new Promise(resolve => setTimeout(resolve, 5))

// Photos that arrive in the wrong order are swapped. One that cannot be read takes the side that
// is left, two of the same side keep their order, and a typed name stays if none was read.
it.each([
  [['back', 'front'], { front: 'front', back: 'back', name: '王海涛' }],
  [['blur', 'front'], { front: 'front', back: 'blur', name: '王海涛' }],
  [['back1', 'back2'], { front: 'back1', back: 'back2', name: 'typed' }],
  [['back'], { back: 'back', name: 'typed' }],
])('puts the photos %j on their sides and loses none', async (photos, expected) => {
  user.photos = photos
  const record = ref<Record<string, string>>({ name: 'typed' })
  ;(await drawCard(record)).querySelector('button')!.click()
  await settled()
  // Waits for the work that is still pending; before that, the record may lack a photo or the
  // name.
  await flushPending(undefined)
  expect(record.value).toEqual(expected)
})

it('keeps a photo that could not be stored, beside the other, and says no success until it is', async () => {
  user.photos = ['back', 'front']
  user.loses = ['front']
  hideMessage()
  const record = ref<Record<string, string>>({})
  const root = await drawCard(record)
  root.querySelector('button')!.click()
  await settled()
  await expect(flushPending(undefined)).rejects.toBeInstanceOf(Cancelled)
  // the back was uploaded in the slot of the front, and swaps with the failed photo
  expect(record.value).toEqual({ back: 'back' })
  // The failed photo keeps a tile with the error, though the record has no address for it.
  expect(root.querySelector('.fault')!.textContent).toContain('lost')
  expect(notice.value?.kind).not.toBe('success')

  user.loses = []
  // A tap on the failed tile tries the upload again, which now succeeds. The name is read only
  // then, since it comes from the front.
  root.querySelector<HTMLElement>('.file-tile:has(.failed) .tile')!.click()
  await settled()
  await flushPending(undefined)
  expect(record.value).toEqual({ front: 'front', back: 'back', name: '王海涛' })
  expect(notice.value?.kind).toBe('success')
})

it('leaves the pictures of a list that have no slot where they are', async () => {
  const record = reactive({ pictures: 'a,b' as string | string[] })
  const field = photoField(record, { label: '' }, { slots: [{}], list: 'pictures' })
  // Replaces only the picture at position 0. The text "a,b" becomes an array, and "b" has no slot
  // but is kept.
  if (field.kind === 'custom') field.draw({ view: false }).props!.onTaken([{ slot: 0, file: { url: 'new' } }])
  expect(record.pictures).toEqual(['new', 'b'])
})

it('offers no last day for a long-term document, also after its first day was corrected', () => {
  const record = { type: '1', first: '2020-01-01', last: '9999-12-31' }
  const row = <Name>(name: Name) => ({ name, label: '', options: [] })
  const rows = () =>
    validityFields(record, {
      type: row('type' as const),
      first: row('first' as const),
      last: row('last' as const),
      longTerm: '1',
      firstClearsLast: true,
    })
  // A changed first day clears the last one here, yet the row stays long-term, because that
  // follows from the type and not from the day 9999-12-31.
  rows()[1]!.changed!('')
  expect(record.last).toBe('')
  expect(rows()[2]).toMatchObject({ longTerm: true })
  record.type = '2'
  expect(rows()[2]).toMatchObject({ longTerm: false })
})

it('sets the long-term day, and clears no other', () => {
  const record = reactive({ type: '2', first: '', last: '2030-01-01' })
  const row = <Name>(name: Name) => ({ name, label: '', options: [] })
  const choose = (type: string) => {
    record.type = type
    const [typeRow] = validityFields(record, {
      type: row('type' as const),
      first: row('first' as const),
      last: row('last' as const),
      longTerm: '1',
    })
    ;(typeRow as object as { onChosen: () => void }).onChosen()
    return record.last
  }
  // The same record passes through all three types. Type 3 leaves the ordinary day alone, type 1
  // sets the long-term day, and type 2 then clears it, since that day no longer fits.
  expect(['3', '1', '2'].map(choose)).toEqual(['2030-01-01', '9999-12-31', ''])
})
