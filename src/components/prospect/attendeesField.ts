import type { Attendee } from '@/api/beforesaleProspect'
import { fetchStaffProfileList } from '@/api/beforesaleStaff'
import { payloadOf } from './payloadOf'
import { pickMany } from '@/components/picker/pick'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { listOf } from '@/utils/listOf'

type Staff = Partial<Record<'staffCode' | 'id' | 'staffName' | 'name' | 'userName', string | number | null>>

export const attendeeOf = ({ staffCode, id, staffName, name, userName }: Staff): Attendee => ({
  staffCode: String(staffCode || id || ''),
  staffName: String(staffName || name || userName || ''),
})

const attendeeLabel = ({ staffName, staffCode }: Attendee) =>
  staffName && staffCode ? `${staffName}（${staffCode}）` : staffName || staffCode

const key = (name: string) => `resourcePoolList.dialogs.interviewInvitation.${name}`

/** A form's row to choose the maker's staff for a meeting. Texts are keys. */
export function attendeesField(
  record: { interviewAttendeeList?: Attendee[] },
  texts: Record<'title' | 'nothingFound' | 'searchFailed', string>,
) {
  const chosen = record.interviewAttendeeList ?? []

  async function find(search: string) {
    const reply = await fetchStaffProfileList({ staffType: '1', search }).catch(
      failsWith(t(texts.searchFailed)),
    )
    return listOf<Staff>(payloadOf(reply)).map(attendeeOf)
  }

  async function choose() {
    record.interviewAttendeeList = await pickMany<Attendee>({
      title: t(texts.title),
      code: 'staffCode',
      label: attendeeLabel,
      chosen,
      search: t(key('searchAttendeePlaceholder')),
      unpaged: true,
      load: async (_page, keyword) => (keyword ? find(keyword) : chosen),
      emptyText: keyword => (keyword ? t(texts.nothingFound) : t(key('searchAttendeeHint'))),
      refuse: ({ staffName }) => (staffName ? undefined : t(key('staffDataError'))),
    })
  }

  return {
    name: 'interviewAttendeeList',
    kind: 'tap',
    text: chosen.map(attendeeLabel).join(t('app.listComma')),
    onOpen: choose,
  } as const
}
