import { expect, it } from 'vitest'
import { ref } from 'vue'
import { useDraft } from './useDraft'

it('shows the record as it is, also where something else closes it later', () => {
  const isOpen = ref(true)
  const draft = useDraft(
    () => ({ text: 'stored' }),
    loaded => loaded,
    () => isOpen.value,
  )
  draft.value.text = 'mine'
  isOpen.value = false
  expect(draft.value.text).toBe('stored')
})

it('keeps edits when the record comes anew, but not in one that takes none any more', () => {
  const record = ref({ status: 'draft', text: '' })
  const draft = useDraft(
    () => record.value,
    loaded => loaded,
    () => record.value.status === 'draft',
  )
  draft.value.text = 'mine'
  record.value = { status: 'draft', text: 'theirs' }
  expect(draft.value.text).toBe('mine')
  record.value = { status: 'sent', text: 'theirs' }
  expect(draft.value.text).toBe('theirs')
})

it('counts as edited only what the user has entered, also after the record has changed', () => {
  const record = ref<{ name: string | null; types: string[]; phone: string }>({
    name: null,
    types: [],
    phone: '1',
  })
  const draft = useDraft(() => record.value)
  expect(draft.edited).toBe(false)
  draft.value.name = 'typed'
  expect(draft.edited).toBe(true)
  draft.value.name = ''
  record.value = { ...record.value, phone: '2' }
  expect(draft.edited).toBe(false)
})

it('keeps what was typed during a save, and what was changed back after it', () => {
  const record = ref({ plate: 'A' })
  const draft = useDraft(() => record.value)
  draft.value.plate = 'B'
  const sent = { ...draft.value }
  draft.value.plate = 'A'
  draft.sent(sent)
  record.value = { plate: 'B' }
  expect(draft.value.plate).toBe('A')
  expect(draft.edited).toBe(true)
})
