import dayjs from 'dayjs'
import type { ForecastDetail } from '@/api/saleForecast'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'
import type { StatusTone } from '@/utils/statusTones'
import { sumBy } from '@/utils/decimal'

const folder = '/pages/agent-provider-inventory/forecast-management'
export const forecastPages = {
  list: `${folder}/monthly-list/index`,
  detail: `${folder}/monthly-list/detail`,
  form: `${folder}/forecast-submission/index`,
}

/** Forecasts can be submitted from the 25th until 18:00 on the 28th, according to the phone's clock. */
export function forecastWindowOpen(now = dayjs()) {
  const day = now.date()
  return day === 28 ? now.hour() < 18 : day >= 25 && day < 28
}

/** Only rejected forecasts have a colour. */
export const forecastTone = (status: unknown): StatusTone => (sameCode(status, 3) ? 'refused' : 'over')

/** "共 12 辆车，型号 2 类（ A: 5 辆，B: 7 辆 ）". The total comes from the backend; it is not the sum of the models. */
export function modelStatistics({ forecastQuantity, detailList }: Partial<ForecastDetail>) {
  const text = (number: number) =>
    t(`agentProviderForecast.providerForecast.detailPage.statisticsText${number}`)
  const names = new Set(detailList?.map(line => line.modelName))
  const models = [...names].map(name => {
    const units = sumBy(detailList, line => (line.modelName === name ? line.demandQuantity : 0))
    return `${name ?? '-'}: ${units} ${text(4)}`
  })
  return [text(1), forecastQuantity ?? 0, text(2), names.size, text(3), models.join(text(5)), text(6)].join(
    ' ',
  )
}
