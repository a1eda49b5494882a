import { canSpeak, speak } from '@/shell/speech'

/**
 * Announces a new work order three times, because workshops are loud, and always in Chinese. It goes on after the page
 * has closed.
 */
export async function announce(orderCode: string) {
  for (let reading = 0; reading < 3 && canSpeak(); reading++) {
    await speak(`您接到一张新工单 ${orderCode}，请及时联系用户处理`, { rate: 0.8 }).catch(() => undefined)
    await new Promise(resolve => setTimeout(resolve, 500))
  }
}
