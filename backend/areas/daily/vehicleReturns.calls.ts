import type * as api from '@/api/aftersaleVehicleReturn'
import { isWithin, personOf } from './owners'
import { findVehicle, productOf } from './vehicles'
import { fail, get, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { Collection } from '../../kit/collection'
import { picture } from '../../kit/pictures'
import { hoursAgo, now } from '../../kit/sample'
import { approvalRecord, startApproval } from '../../world/approvals'
import { holdersOf, regionOf, regions } from '../../world/fieldStaff'
import { asUser, type Department, type User } from '../../world/people'
import { series, vehicles } from '../../world/vehicles'

interface Application extends api.VehicleReturn {
  id: string
  owner: Department
}

const path = '/zentrik-aftersale/workorder/vehiclereturns'
const applications = new Collection<Application>([])
let lastNumber = 260000

const isOwn = (user: User) => (one: Application) => isWithin(user, one.owner)
const shown = ({ owner: _, ...application }: Application): api.VehicleReturn => application

function formInfo({ name, store, merchant }: User): api.VehicleReturn {
  const region = merchant && regionOf((store ?? merchant).code.replace(/\D/g, ''), '2')
  return {
    createUserName: name,
    storeName: store?.name,
    merchantName: merchant?.name,
    serviceArea: regions[2]!.find(({ orgId }) => orgId === region?.topOrgId)?.orgName,
    serviceManager: region && holdersOf(region.leafOrgId, 'P1307')[0]!.operName,
  }
}

function activatedVehicle(vin?: string): api.ReturnedVehicle {
  const vehicle = findVehicle(vin)
  if (!vehicle || vehicle.vin !== vin?.trim().toUpperCase()) fail(500, '未查询到该车架号的车辆')
  const { vehicleSn, activateTime, model } = vehicle
  if (!activateTime) fail(500, '该车辆尚未激活，不能申请退货')
  const { productCode: partCode, productName: partName } = productOf(model)
  return {
    vehicleSn,
    activateTime,
    partCode,
    partName,
    classifyCode: 'A01',
    classifyName: '电动车',
    ...model,
    ...series.find(({ seriesCode }) => seriesCode === model.seriesCode),
  }
}

function apply(user: User, sent: api.VehicleReturn, createTime = now()) {
  const owner = user.store ?? fail(500, '请切换到门店账号后申请')
  const { vehicleSn, partName } = activatedVehicle(sent.productVin)
  if (applications.rows.some(one => one.productSn === vehicleSn && one.approveStatus !== 4))
    failAsRepeat(500, '该车辆已有退货申请')
  const application = applications.insert({
    ...sent,
    ...formInfo(user),
    owner,
    createTime,
    productSn: vehicleSn,
    flowNo: `TH${++lastNumber}`,
    approveStatus: 2,
  })
  startApproval(
    {
      pageKey: 'electricVehicleReturnDetail',
      urlQuery: { bizKey: application.flowNo, taskId: application.id },
      subject: `${partName}，${owner.name}`,
      by: user,
      onEnd: approved => Object.assign(application, { approveStatus: approved ? 3 : 4, approvalTime: now() }),
    },
    { createTime },
  )
}

function seed() {
  const person = personOf('store')
  const productVin = vehicles.at(-1)!.vin
  const vehicle = activatedVehicle(productVin)
  const application: api.VehicleReturn = {
    productVin,
    productCode: vehicle.partCode,
    productName: vehicle.partName,
    productActiveTime: vehicle.activateTime,
    productCategoryName: vehicle.classifyName,
    productSeriesName: vehicle.seriesName,
    productModelName: vehicle.modelName,
    userName: '何志远',
    userPhone: '13957100826',
    returnReason: '控制器同一故障维修三次仍未解决，用户要求退车',
    attachmentList: [{ fileName: '维修记录.png', fileUrl: picture('document', 'return'), uid: '1' }],
  }
  apply(asUser(person, person.departments[0]!, ''), application, hoursAgo(27))
}
seed()

export default [
  get<typeof api.getVehicleReturnFormInfo>(`${path}/formInfo`)(({ user }) => formInfo(user)),
  post<typeof api.checkReturnVin>(`${path}/checkVin`)(({ body }) => ({
    productInfoVo: activatedVehicle(body.productVin),
  })),
  get<typeof api.getVehicleReturnDetail>(`${path}/detail`)(({ user, query }) =>
    shown(applications.where(isOwn(user)).get(query.id)),
  ),
  get<typeof api.getVehicleReturnByFlowNo>(`${path}/detailByFlowNo`)(({ user, query }) =>
    shown(
      approvalRecord(user, query.flowNo, { rows: applications.rows, field: 'flowNo', isOwn: isOwn(user) }),
    ),
  ),
  post<typeof api.submitVehicleReturn>('/zentrik-aftersale/vehicleResturns/submit')(({ user, body }) =>
    apply(user, body),
  ),
]
