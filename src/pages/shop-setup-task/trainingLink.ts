import { aesEncrypt } from '@/utils/aesEncrypt'
import { platformEntry } from '@/utils/storePlatform'

/** Escapes a text like the platform's own links: everything except letters, digits and "_", in lower case. */
const escaped = (text: string) =>
  text.replace(/\W+/g, signs =>
    Array.from(new TextEncoder().encode(signs), byte => `%${byte.toString(16).padStart(2, '0')}`).join(''),
  )

/** A link that signs in the person with this phone number and opens a project on the store-operations platform. */
export async function trainingLink(projectId: string, phone: unknown, entry = platformEntry()) {
  const routeState = JSON.stringify({
    item_type: 1,
    item_kind: 0,
    StatePath: 'projectMap',
    StateParams: { id: projectId, isShowTop: true, title: '项目地图安排' },
    companyId: 1,
  })
  // without a code, the platform itself reports that it does not know the user
  const code = await aesEncrypt(JSON.stringify({ code: phone })).catch(() => '')
  return `${entry}?routeState=${escaped(routeState)}&code=${code}`
}
