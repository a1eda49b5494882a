import type { ReturnedVehicle, VehicleReturn } from '@/api/aftersaleVehicleReturn'

/** What the check of a VIN puts into the application. Without a vehicle, it empties the same fields. */
export const vehicleFields = (vehicle?: ReturnedVehicle | null): VehicleReturn => ({
  productSn: vehicle?.vehicleSn ?? '',
  productCode: vehicle?.partCode ?? '',
  productName: vehicle?.partName ?? '',
  productActiveTime: vehicle?.activateTime ?? '',
  productCategory: vehicle?.classifyCode ?? '',
  productCategoryName: vehicle?.classifyName ?? '',
  productSeries: vehicle?.seriesCode ?? '',
  productSeriesName: vehicle?.seriesName ?? '',
  productModel: vehicle?.modelCode ?? '',
  productModelName: vehicle?.modelName ?? '',
})

/** The VIN and the phone go out as they were checked: without blanks around them. */
export const payloadOf = (application: VehicleReturn): VehicleReturn => ({
  ...application,
  productVin: application.productVin?.trim(),
  userPhone: application.userPhone?.trim(),
  attachmentList: application.attachmentList ?? [],
})
