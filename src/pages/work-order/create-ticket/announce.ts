import { canSpeak, speak } from '@/shell/speech'

/** Three times, for a noisy workshop, and in Chinese whatever the screen's language. It outlasts the page. */
export async function announce(orderCode: string) {
  for (let reading = 0; reading < 3 && canSpeak(); reading++) {
    await speak(`您接到一张新工单 ${orderCode}，请及时联系用户处理`, { rate: 0.8 }).catch(() => undefined)
    await new Promise(resolve => setTimeout(resolve, 500))
  }
}
