/*
 * Lets the user pick a person from the staff of their organisation, with a row for themselves on
 * top. The organisation is read once per call, and `load` then queries it with the keyword.
 * Replies of several shapes are reduced to rows of `name` and `code`, where 'SELF' takes the place
 * of a staff code for the user.
 */
import { queryStaffProfilesByOrgCodes } from '@/api/beforesaleStaff'
import { pick } from '@/components/picker/pick'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { failsWith } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { useUserStore } from '@/signin/user'

const texts = 'preSalesProblemReporting.detail'

/** Asks who reports a problem: the user, or a colleague in the same merchant. */
export function pickFeedbackUser() {
  const { extraInfo, user_name: ownName } = useUserStore().userInfo
  const orgCode = extraInfo?.merchantDeptCode || extraInfo?.deptCode
  // This is only a notice: the picker still opens, and the query is sent with an empty list of
  // organisations.
  if (!orgCode) toast(t(`${texts}.toast.noStoreCode`))

  async function load(_page: unknown, keyword: string) {
    const query = { orgCodeList: orgCode ? [orgCode] : [], staffName: keyword || undefined }
    const found = dataOf(
      await queryStaffProfilesByOrgCodes(query).catch(failsWith(t(`${texts}.toast.fetchStaffFail`))),
    )
    // Uses `||` between the names, so that an empty `staffName` also gives way to the next field.
    const staff = (Array.isArray(found) ? found : (found?.list ?? found?.records ?? [])).map(one => ({
      name: one.staffName || one.userName || one.name || '',
      code: one.staffCode || one.userCode || one.code || one.id || '',
    }))
    // a tap chooses a row, so the user has to be in the list
    const self = keyword ? [] : [{ name: ownName ?? '', code: 'SELF' }]
    // Drops rows without a name, including the user's own if `user_name` is missing. During a
    // search the own row is left out, so only found staff are listed.
    return [...self, ...staff].filter(({ name }) => name)
  }

  return pick({
    title: t(`${texts}.fb.selectTitle`),
    search: t('storeEngineer.searchPlaceholder'),
    load,
    unpaged: true,
    code: 'code',
    label: 'name',
    note: ({ code }) => (code === 'SELF' ? undefined : t(`${texts}.fb.codeLabel`) + code),
    chosen: ['SELF'],
  })
}
