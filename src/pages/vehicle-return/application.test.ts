import { expect, test } from 'vitest'
import { payloadOf, vehicleFields } from './application'

test('a failed check leaves nothing of the vehicle before, and the rest goes out as it came', () => {
  const checked = {
    storeName: '店',
    productVin: ' V ',
    ...vehicleFields({ vehicleSn: 'S', modelCode: 'L7' }),
  }
  expect(payloadOf(checked)).toMatchObject({
    productVin: 'V',
    productSn: 'S',
    productModel: 'L7',
    attachmentList: [],
  })
  expect(
    Object.values(payloadOf({ ...checked, ...vehicleFields() }))
      .flat()
      .filter(Boolean),
  ).toEqual(['店', 'V'])
})
