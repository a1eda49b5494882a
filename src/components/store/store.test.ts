import { afterEach, describe, expect, it, vi } from 'vitest'
import { inComponent } from '../../../tests/inComponent'
import { licenceFields } from './licenceFields'
import { archiveLicenceNames } from './licenceNames'
import { scopeDiffers, wayOn } from './poolResult'
import { readStoreSection } from './readStoreSection'
import { licenceRead, ocrResultMapper, storeChangeOcrResultMapper } from './recognised'
import { useGeocoding } from './useGeocoding'
import { fetchStoreArchiveSectionPage, geocodeAddress, type StoreLicence } from '@/api/beforesaleStore'
import type { PoolResult } from '@/api/beforesaleStoreApply'
import { normaliseRecognition, worthWriting } from '@/components/dossier/recognition'
import type { Field } from '@/components/form/useForm'
import { RequestError } from '@/signin/failure'

vi.mock('@/api/beforesaleStore')
afterEach(() => {
  vi.useRealTimers()
  vi.resetAllMocks()
})

const reply = <Data>(data: Data) => ({ code: 200, success: true, msg: '', data })

describe('the check', () => {
  const judged = (opinions: unknown[], statuses: unknown[], reviewResult = '1') =>
    ({
      reviewResult,
      interviewFeedbackList: opinions.map(interviewOpinion => ({ interviewOpinion })),
      qualificationEvaluationList: statuses.map(metricStatus => ({ metricStatus })),
    }) as PoolResult

  it.each([
    [null, 'unknown'],
    [{}, 'unknown'],
    [{ id: '1', interviewFeedbackList: null }, 'notInterviewed'],
    [judged([], ['2']), 'notInterviewed'],
    [judged([1], [2], '2'), 'passed'],
    [judged(['1', '3'], ['2']), 'failed'],
    [judged(['1'], ['2', '1']), 'failed'],
  ])('goes on from %j as %s', (result, way) => expect(wayOn(result)).toBe(way))

  it('warns where other scopes were judged than were asked for', () => {
    const result = { businessScopeList: ['2', '1'] }
    const asked = [['1', '2'], ['1'], ['1', '3']]
    expect(asked.map(scopes => scopeDiffers(result, scopes))).toEqual([false, true, true])
    expect(scopeDiffers(null, ['1'])).toBe(false)
  })
})

describe('recognised documents', () => {
  const licence = { creditCode: '9133', address: '文三路388号', establishDate: '20180316' }
  const written = (fields: object | false) => fields && worthWriting(fields, {})

  it('fill an application with what was read, and with nothing else', () => {
    const read = (result: object, registeredEqualsActualBusinessAddress = false) =>
      written(ocrResultMapper(normaliseRecognition(result), { registeredEqualsActualBusinessAddress }))
    expect(read(licence)).toStrictEqual({
      taxIdentificationNumber: '9133',
      registeredAddress: '文三路388号',
      businessLicenseValidFrom: '2018-03-16',
    })
    expect(read({ ...licence, vaildPeriod: '长期' }, true)).toMatchObject({
      businessLicenseValidityType: '1',
      businessLicenseValidTo: '9999-12-31',
      actualBusinessAddress: '文三路388号',
    })
    expect(read({ type: 'interim_front', name: '陈晓东' })).toStrictEqual({
      legalPersonName: '陈晓东',
      electronicSealContactPerson: '陈晓东',
    })
    expect(read({ name: '陈晓东' })).toStrictEqual({})
  })

  it('fill a change, and take no end for long-term', () => {
    const read = (result: object) => written(storeChangeOcrResultMapper(normaliseRecognition(result), {}))
    expect(read(licence)).toMatchObject({
      taxIdentificationNumber: '9133',
      businessLicenseValidityType: '1',
      businessLicenseValidTo: '9999-12-31',
    })
    expect(read({ type: 'back', startDate: '20180316' })).toStrictEqual({
      legalPersonIdCardValidType: '1',
      legalPersonIdCardValidFrom: '2018-03-16',
      legalPersonIdCardValidTo: '9999-12-31',
    })
    expect(read({ type: 'front', name: '陈' })).not.toHaveProperty('legalPersonIdCardValidTo')
    expect(read({ name: '陈' })).toStrictEqual({})
  })
})

it('edits a licence of the archive under its own names, in the family’s order', () => {
  const licence: StoreLicence = { businessLicenseType: '1', businessLicenseStartDate: '2020-01-01' }
  const rows = licenceFields(licence, {
    choices: () => ({ kind: 'select', options: { rows: [] }, onOpen: () => undefined }),
    geocoding: { follow: vi.fn(), settled: vi.fn() },
    read: licenceRead,
    names: archiveLicenceNames,
    locksLast: true,
    rows: { businessLicenseValidTo: { label: '至' }, businessLicenseValidityType: { label: '类型' } },
  }) as Field[]
  expect(rows).toMatchObject([
    { name: 'businessLicenseEndDate', label: '至', min: '2020-01-01', disabled: true },
    { name: 'businessLicenseType' },
  ])
  ;(rows[1] as object as { onChosen: () => void }).onChosen()
  expect(licence.businessLicenseEndDate).toBe('9999-12-31')
})

it('reads every page of a section, in snake case too, and leaves out only the rows of another store', async () => {
  const pages = [
    [{ storeCode: 'MD11' }, { store_code: 'MD1', store_name: 'a', storeName: 'b' }],
    [{ id: '1' }],
  ]
  vi.mocked(fetchStoreArchiveSectionPage).mockImplementation(async (_of, page) =>
    reply({ records: pages[page!.current! - 1]!, size: 2, total: 3 }),
  )
  expect(await readStoreSection('bank', 'MD1')).toEqual([{ storeCode: 'MD1', storeName: 'b' }, { id: '1' }])
})

describe('geocoding', () => {
  it('asks once for a pause, lets a save cut it short, and drops the answer for an earlier address', async () => {
    vi.useFakeTimers()
    const answers: (() => void)[] = []
    vi.mocked(geocodeAddress).mockImplementation(
      ({ address }) =>
        new Promise(resolve => answers.push(() => resolve(reply({ lng: address, lat: '30' })))),
    )
    const geocoding = inComponent(useGeocoding).result
    const place: StoreLicence = {}
    const type = (actualBusinessAddress: string) =>
      geocoding.follow(Object.assign(place, { actualBusinessAddress }))

    type('文')
    type('文三路')
    await vi.advanceTimersByTimeAsync(1000)
    type('文三路90号')
    const saving = geocoding.settled()
    answers[1]!()
    await saving
    answers[0]!()
    await vi.advanceTimersByTimeAsync(1000)
    expect(place.longitude).toBe('文三路90号')
    expect(answers).toHaveLength(2)
  })

  it.each([
    ['an unknown address', '', () => Promise.resolve(reply({ lng: '121' }))],
    ['a failed look-up', '120', () => Promise.reject(new RequestError(0, '网络错误'))],
  ])('after %s the longitude is "%s"', async (_, longitude, answer) => {
    vi.mocked(geocodeAddress).mockImplementation(answer)
    const geocoding = inComponent(useGeocoding).result
    const place = { actualBusinessAddress: '某处', longitude: '120', latitude: '30' }
    geocoding.follow(place)
    await geocoding.settled()
    expect(place.longitude).toBe(longitude)
  })
  it('looks an address up again when saving, if the first look-up has failed', async () => {
    vi.useFakeTimers()
    vi.mocked(geocodeAddress)
      .mockRejectedValueOnce(new RequestError(0, '网络错误'))
      .mockResolvedValue(reply({ lng: '121', lat: '31' }))
    const geocoding = inComponent(useGeocoding).result
    const place = { actualBusinessAddress: '某处', longitude: '120', latitude: '30' }
    geocoding.follow(place)
    await vi.advanceTimersByTimeAsync(1000)
    expect(place.longitude).toBe('120')
    await geocoding.settled()
    expect(place.longitude).toBe('121')
  })
})
