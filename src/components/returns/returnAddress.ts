import type { ReturnAddress } from '@/api/aftersaleReturn'
import type { DeliveryAddress } from '@/api/beforesaleAddress'
import { fullAddress } from '@/utils/fullAddress'

/** The fields of an address that both kinds of return share. Each has its own fields for the county. */
export const addressFields = (address: DeliveryAddress): ReturnAddress => ({
  province: address.province,
  provinceName: address.provinceName,
  city: address.city,
  cityName: address.cityName,
  warehouseCode: address.warehouseCode,
  receiveAddress: fullAddress(address),
  linkMan: address.contactPerson || address.contactName,
  linkPhone: address.contactPhone,
})

/** A return's address, for an `InfoCard`. */
export const deliveryOf = (record: ReturnAddress) => ({
  warehouseName: record.warehouseName,
  warehouseCode: record.warehouseCode,
  provinceName: record.provinceName,
  cityName: record.cityName,
  countyName: record.districtName,
  receiveAddress: record.receiveAddress,
  detailedAddress: record.receiveAddress,
  addressFullName: record.receiveAddress,
  contactPerson: record.linkMan,
  contactPhone: record.linkPhone,
})
