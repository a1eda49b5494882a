/*
 * Checks that raw readings from different cards end up under one set of names and date formats,
 * and which of them may then overwrite a record that was edited meanwhile.
 */
import { expect, it } from 'vitest'
import { normaliseRecognition, withoutTyped, type Recognised } from './recognition'
import type { CardType, OcrResult } from '@/api/external'

const forEver = { lastDay: '9999-12-31', longTerm: true }

// Properties that come out undefined are ignored by toEqual, so a case lists only what was read.
// An endless date arrives as words or as 29991231. A licence period with a single date gives a
// first day but no last one, and a registered address counts only if a plain address was read too.
it.each<[CardType, OcrResult, Recognised]>([
  [
    'id-card-front',
    { type: 'interim_front', name: ' 王海涛 ', number: '', idNumber: ' 3301 ', birth: '19850607' },
    { side: 'front', name: '王海涛', number: '3301', birth: '1985-06-07' },
  ],
  [
    'id-card-back',
    { type: 'back', startDate: '2016-05-10 00:00:00', endDate: '长期有效' },
    { side: 'back', firstDay: '2016-05-10', ...forEver },
  ],
  ['id-card-back', { startDate: '20160510' }, { firstDay: '2016-05-10' }],
  [
    'id-card-front',
    { type: 'front_back', id_num: '3301', valid_date: '2016.5.1-2036.05.10' },
    { side: 'both', number: '3301', firstDay: '2016-05-01', lastDay: '2036-05-10', longTerm: false },
  ],
  ['id-card-back', { valid_date: '20160510-永久' }, { firstDay: '2016-05-10', ...forEver }],
  [
    'business-license',
    { name: '远途车辆', reg_num: '9133', capital: '100万元', valid_period: '2015年06月01日至2035年05月31日' },
    {
      company: '远途车辆',
      creditCode: '9133',
      capital: '100万元',
      firstDay: '2015-06-01',
      lastDay: '2035-05-31',
      longTerm: false,
    },
  ],
  [
    'business-license',
    {
      address: '杭州',
      registeredAddress: '杭州市滨江区',
      establishDate: '20150601',
      vaildPeriod: '29991231',
    },
    { address: '杭州市滨江区', firstDay: '2015-06-01', ...forEver },
  ],
  [
    'business-license',
    { registeredAddress: '杭州市', valid_period: '2015年06月01日' },
    { firstDay: '2015-06-01' },
  ],
  ['bank-card', { number: 622202 as never }, { cardNumber: '622202' }],
  ['id-card-front', { type: null, name: null, endDate: null } as never, {}],
])('%s: %j', (cardType, read, expected) => expect(normaliseRecognition(read, cardType)).toEqual(expected))

it('replaces what was there before the photo, but not what the user has typed since', () => {
  const before = { name: '旧名', code: '', address: '', phone: '0571' }
  const now = { ...before, address: '文三路12号', phone: '' }
  const read = { name: '新名', code: '9133', address: '文二路', phone: '0572' }
  // The address went from empty to a typed text, so its reading is dropped. The phone was emptied
  // since, and an empty field accepts 0572.
  expect(withoutTyped(read, before, now)).toEqual({ name: '新名', code: '9133', phone: '0572' })
})
