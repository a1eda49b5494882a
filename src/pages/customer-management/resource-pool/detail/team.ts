import { key } from './record'
import { postQuery, type Intention } from './rules'
import type { TeamMember } from '@/api/beforesaleProspect'
import { fetchPostList, type PostOption } from '@/api/system'
import { t } from '@/locale'
import { dataOf } from '@/signin/reply'
import { sameCode } from '@/utils/sameCode'
import { useLatest } from '@/utils/useLatest'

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

/** The posts that a prospect with this intention can have in its team. */
export const usePosts = (intention: Intention) =>
  useLatest(async () => {
    const query = postQuery(intention)
    return query ? postsIn(dataOf(await fetchPostList(query))) : []
  })

export type Posts = ReturnType<typeof usePosts>

export const postOf = (code: string, posts: PostOption[] = []) =>
  posts.find(({ postCode }) => sameCode(postCode, code))

/** A post that the prospect can no longer have, because its intention has changed, counts as missing. */
export function teamProblem(team: TeamMember[], posts?: PostOption[]) {
  if (!team.length) return t(key('team.atLeastOne'))
  const hasPost = ({ memberType }: TeamMember) =>
    !!memberType && (!posts?.length || !!postOf(memberType, posts))
  const at = team.findIndex(member => !hasPost(member) || !(Number(member.memberCount) > 0))
  return at < 0
    ? ''
    : t(key(hasPost(team[at]!) ? 'team.countMissing' : 'team.postMissing'), { number: at + 1 })
}
