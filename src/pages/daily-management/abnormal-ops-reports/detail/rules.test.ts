import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { firstFault, payloadOf, periodBounds, storedLabels } from './rules'

const now = dayjs('2025-03-01 15:00:00')
const period = (start: string, end: string) => ({
  closureStartTime: `2025-${start}`,
  closureEndTime: `2025-${end}`,
})
const report = {
  storeName: '店',
  agentName: '商',
  serviceRange: '1,2',
  abnormalType: '1',
  description: '施工',
  ...period('03-02 00:00:00', '03-02 23:59:59'),
}

test.each([
  [{}, undefined],
  [{ storeName: '', agentName: '' }, 'fillInStoreName'],
  [{ agentName: '', serviceRange: '' }, 'fillInAgentName'],
  [{ serviceRange: '', abnormalType: '' }, 'selectBusinessScope'],
  [{ abnormalType: '' }, 'selectAbnormalType'],
  [{ abnormalType: '2', closureStartTime: '', closureEndTime: '' }, 'selectClosureStartTime'],
  [{ closureEndTime: '' }, 'selectClosureEndTime'],
  [period('03-01 23:00:00', '03-03 00:00:00'), 'earliestStartTime'],
  [period('04-10 00:00:00', '05-11 00:00:00'), 'endTimeNotExceed30Days'],
  [period('04-01 00:00:01', '04-02 00:00:00'), 'latestStartTime'],
  [period('03-05 00:00:00', '03-05 00:00:00'), 'endTimeGreaterThanStartTime'],
  [{ description: '  ' }, 'fillInAbnormalDescription'],
  [{ abnormalType: '9', closureStartTime: '' }, undefined],
])('%o fails with %s', (change, text) => {
  expect(
    firstFault({ ...report, ...change }, now)
      ?.message.split('.')
      .pop(),
  ).toBe(text)
})

test('the last days that the wheels offer pass at the time that they propose', () => {
  const { max, proposed } = periodBounds('', now).start
  const closureStartTime = max + proposed.slice(10)
  const { end } = periodBounds(closureStartTime, now)
  const closureEndTime = end.max + end.proposed.slice(10)
  expect([closureStartTime, closureEndTime]).toEqual(['2025-04-01 00:00:00', '2025-05-01 00:00:00'])
  expect(firstFault({ ...report, closureStartTime, closureEndTime }, now)).toBeUndefined()
})

test('the files on the screen replace the loaded ones', () => {
  const attachments = [{ fileName: 'new', fileUrl: '/new', uploadTime: 'today' }]
  expect(payloadOf({ id: '7', fileList: [{ filePath: '/old' }], attachments })).toEqual({
    id: '7',
    fileList: [{ fileName: 'new', filePath: '/new', uploadTime: 'today' }],
  })
})

test('a report keeps the names of its codes as the dictionaries have them, in any language', () => {
  const dictLanguageList = [{ languageType: 'en', languageValue: 'Created' }]
  const items = (dictionary: string) =>
    dictionary === 'handle_status' ? [{ dictKey: '1', dictValue: '已创建', dictLanguageList }] : []
  const stored = {
    abnormalType: '1',
    abnormalTypeLabel: '临时歇业',
    serviceRange: '2',
    serviceRangeLabel: '服务店',
  }
  const report = { handleStatus: 1, abnormalType: '2', serviceRange: '2' }
  expect(storedLabels(report, items, stored)).toEqual({
    serviceRangeLabel: '服务店',
    abnormalTypeLabel: '',
    handleStatusLabel: '已创建',
  })
})
