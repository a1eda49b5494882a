import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { forecastWindowOpen, modelStatistics } from './forecast'
import { collectionOptions, seriesOptions, wholeRange } from './rangeFilter'
import { loadTexts } from '@/locale'

test.each([
  ['2025-03-24 23:59', false],
  ['2025-03-25 00:00', true],
  ['2025-03-27 23:59', true],
  ['2025-02-28 17:59', true],
  ['2025-02-28 18:00', false],
  ['2025-03-29 09:00', false],
])('at %s forecasts are taken: %s', (time, open) => {
  expect(forecastWindowOpen(dayjs(time))).toBe(open)
})

test('the statistics name the models as they first appear, and read quantities that come as text', async () => {
  await loadTexts('zh-CN')
  const line = (modelName: string, demandQuantity: number | string | null) => ({
    id: '',
    partCode: '',
    modelCode: '',
    modelName,
    demandQuantity,
  })
  const detailList = [line('B', '4'), line('A', 5), line('B', 3), line('A', null)]
  expect(modelStatistics({ forecastQuantity: 13, detailList })).toBe(
    '共 13 辆车，型号 2 类（ B: 7 辆，A: 5 辆 ）',
  )
})

const series = [
  { seriesCode: 'L', productSeriesAbbr: '领航', productCategoryCode: 'A01' },
  { seriesCode: 'M', productSeriesAbbr: '都市', productCategoryCode: 'A02' },
  { seriesCode: 'V', productSeriesAbbr: 'V-Go', productCategoryCode: 'A02' },
]
const collections = [
  { productCollection: 'L7', productCollectionName: 'L7', seriesCode: 'L', categoryCode: 'A01' },
  { productCollection: 'M5', productCollectionName: '通勤', seriesCode: 'M', categoryCode: 'A02' },
  { productCollection: 'V2', productCollectionName: 'V2', seriesCode: 'V', categoryCode: 'A02' },
  { productCollection: 'V3', productCollectionName: '', seriesCode: 'V', categoryCode: 'A02' },
]

test.each([
  [{}, 'V M L', 'L7 V2 M5'],
  [{ categoryList: ['A02'] }, 'V M', 'V2 M5'],
  [{ seriesList: ['L', 'M'] }, 'V M L', 'L7 M5'],
  [{ categoryList: ['A02'], seriesList: ['L', 'M'] }, 'V M', 'M5'],
])('with %j the filter offers the series %s and the collections %s', (chosen, ...offered) => {
  const filter = { ...wholeRange, ...chosen }
  const codes = [seriesOptions(series, filter), collectionOptions(collections, filter)].map(options =>
    options.map(({ value }) => value).join(' '),
  )
  expect(codes).toEqual(offered)
})
