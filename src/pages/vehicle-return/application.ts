import type { ReturnedVehicle, VehicleReturn } from '@/api/aftersaleVehicleReturn'

/** The fields that depend on the VIN. Without a vehicle, they are cleared. */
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

/** The body, with the VIN and the phone number trimmed as in the checks. */
export const payloadOf = (application: VehicleReturn): VehicleReturn => ({
  ...application,
  productVin: application.productVin?.trim(),
  userPhone: application.userPhone?.trim(),
  attachmentList: application.attachmentList ?? [],
})
