import type { DeliveryAddress } from '@/api/beforesaleAddress'

/** An address as one text, from the province to the door. */
export const fullAddress = (address?: DeliveryAddress | null): string =>
  address?.addressFullName ||
  [address?.provinceName, address?.cityName, address?.countyName, address?.detailedAddress].join('')
