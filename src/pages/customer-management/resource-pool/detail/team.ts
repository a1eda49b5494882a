import { key } from './record'
import type { TeamMember } from '@/api/beforesaleProspect'
import type { PostOption } from '@/api/system'
import { t } from '@/locale'

/** The fields for posts and team members have several names. */
type Loose = Partial<Record<string, string>>

export const blankMember = (): TeamMember => ({ memberType: '', memberCount: '' })

export function memberOf(stored: object): TeamMember {
  const { memberType, postCode, code, memberCount, count, memberTypeName, postName, name } = stored as Loose
  return {
    memberType: memberType || postCode || code || '',
    memberCount: memberCount || count || '',
    memberTypeName: memberTypeName || postName || name || '',
  }
}

/** The posts in a reply: a list, or an object with a list inside. */
export function postsIn(data: unknown): PostOption[] {
  const { data: inner, records } = (data ?? {}) as Record<string, unknown>
  const list: Loose[] = [data, inner, records].find(one => Array.isArray(one)) ?? []
  return list.map(one => ({
    postCode: one.postCode ?? one.id ?? one.code ?? one.memberType ?? one.value ?? '',
    postName: one.postName ?? one.name ?? one.label ?? one.memberTypeName ?? '',
  }))
}

export function teamProblem(team: TeamMember[]) {
  if (!team.length) return t(key('team.atLeastOne'))
  const at = team.findIndex(({ memberType, memberCount }) => !memberType || !(Number(memberCount) > 0))
  return at < 0
    ? ''
    : t(key(team[at]!.memberType ? 'team.countMissing' : 'team.postMissing'), { number: at + 1 })
}
