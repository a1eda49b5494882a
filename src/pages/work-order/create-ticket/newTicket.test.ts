import { expect, it } from 'vitest'
import { activationConflict, blankTicket, createBody, missingForStore } from './newTicket'

it.each([
  [1, '4', 'createTicket.activatedCannotCreatePreSale'],
  [2, '1', 'createTicket.notActivatedCannotCreateAfterSale'],
  [1, '1', undefined],
  [2, '4', undefined],
  [2, '', undefined],
  [null, '4', undefined],
])('judges a vehicle in state %s with service type "%s"', (activateState, serviceType, conflict) =>
  expect(activationConflict({ ...blankTicket(), serviceType, orderProduct: { activateState } })).toBe(
    conflict,
  ),
)

it('looks for stores once the region is whole, and for a repair once its faults are known', () => {
  const placed = { ...blankTicket(), userProvince: '330000', userCity: '330100', userDistrict: '330106' }
  expect(missingForStore({ ...placed, userDistrict: '' })).toBe('workOrder.create.regionFirst')
  expect(missingForStore({ ...placed, serviceType: '1' })).toBe('workOrder.create.faultsFirst')
  expect(missingForStore({ ...placed, serviceType: '1', faultCodeList: ['F01'] })).toBeUndefined()
  expect(missingForStore({ ...placed, serviceType: '3' })).toBeUndefined()
})

it('sends the vehicle as it came, its owners with the customer, and the fields that stay empty', () => {
  const orderProduct = {
    productVin: 'VIN1',
    productModel: 'L7',
    firstOwnerUid: 'U1',
    currentOwnerUid: 'U2',
    unread: 1,
  }
  const typed = { productVin: 'vin1', userName: '韩雪', faultCodeList: ['F01', 'F03'] }
  const body = createBody({ ...blankTicket(), ...typed, orderProduct })
  expect(body.orderProduct).toEqual(orderProduct)
  expect(body.orderUser).toMatchObject({ userName: '韩雪', firstOwnerUid: 'U1', currentOwnerUid: 'U2' })
  expect(Object.keys(body.orderUser)).toHaveLength(11)
  expect(body.orderBase).toMatchObject({
    productVin: 'VIN1',
    faultCode: 'F01,F03',
    userName: '韩雪',
    serviceShop: '',
    createSussessData: {},
  })
  expect(body.orderBase).not.toHaveProperty('orderProduct')
})
