import { beforeAll, expect, it, vi } from 'vitest'
import { inComponent } from '../../../../tests/inComponent'
import { useApplication } from './useApplication'
import { usePanels } from './usePanels'
import { loadTexts, t } from '@/locale'
import { useLatest } from '@/utils/useLatest'

vi.mock('@/utils/useDict', () => ({ useDict: () => ({ options: () => ({ rows: [] }), items: () => [] }) }))

beforeAll(() => loadTexts('zh-CN'))

// Their keys are built from field names, so the check of the catalogue does not find missing ones.
it.each(['3', '4', '5', '6', '7', '8', '9'])('has all the texts of class %s', changeClass => {
  const { result: tables, close } = inComponent(() => {
    const application = useApplication(useLatest(vi.fn()), { changeClass }, true)
    const { change, deposit } = application.draft.value
    // makes every row visible and required
    Object.assign(change, { serviceRangeList: ['1', '2'], businessRange: ['1', '2'] })
    Object.assign(change, { forceMajeure: '1', archiveType: '1' })
    deposit.specialApproval = '1'
    return usePanels(application, { view: false, inApproval: false })
      .panels.value.flatMap(({ blocks }) => blocks)
      .map(({ form, list }) => form?.rows ?? [list!.look().facts, list!.look().fields?.({})])
  })
  close()
  const keys = JSON.stringify(tables).match(/storeChange\.[\w.]+/g)!
  expect(keys.length).toBeGreaterThan(10)
  expect(keys.filter(key => t(key) === key)).toEqual([])
})
