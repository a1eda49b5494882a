import { aesEncrypt } from '@/utils/aesEncrypt'
import { platformEntry } from '@/utils/storePlatform'

/** As the platform's own links have it: all but letters, digits and "_" is escaped, in lower case. */
const escaped = (text: string) =>
  text.replace(/\W+/g, signs =>
    Array.from(new TextEncoder().encode(signs), byte => `%${byte.toString(16).padStart(2, '0')}`).join(''),
  )

/** Signs the person with this phone number on to a project of the store-operations platform. */
export async function trainingLink(projectId: string, phone: unknown, entry = platformEntry()) {
  const routeState = JSON.stringify({
    item_type: 1,
    item_kind: 0,
    StatePath: 'projectMap',
    StateParams: { id: projectId, isShowTop: true, title: '项目地图安排' },
    companyId: 1,
  })
  // without a code the platform says itself that it does not know the visitor
  const code = await aesEncrypt(JSON.stringify({ code: phone })).catch(() => '')
  return `${entry}?routeState=${escaped(routeState)}&code=${code}`
}
