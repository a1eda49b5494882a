import dayjs from 'dayjs'
import { h } from 'vue'
import { scopesOf, type Meeting } from './invitations'
import type { Prospect } from '@/api/beforesaleProspect'
import type { FormQuestion } from '@/components/form/FormSheet.vue'
import { attendeesField } from '@/components/prospect/attendeesField'
import ScopeChoice from '@/components/prospect/ScopeChoice.vue'
import { t } from '@/locale'

const key = (name: string) => `resourcePoolList.dialogs.interviewInvitation.${name}`

const durations = { 30: 'duration30min', 60: 'duration1hour', 90: 'duration1_5hour', 120: 'duration2hour' }

/** A meeting today starts later than now: the wheels begin at the next full hour. */
function later(day: string) {
  const now = dayjs()
  if (day !== now.format('YYYY-MM-DD')) return {}
  return { min: now.format('HH:mm:ss'), proposed: now.add(1, 'hour').format('HH:00:00') }
}

type Draft = Meeting & Pick<Prospect, 'companyName' | 'phoneNumber'>

/** The sheet to arrange an online meeting with a prospect. */
export const meetingQuestion = (prospect: Prospect): FormQuestion<Draft> => ({
  title: t(key('title')),
  confirmText: t(key('confirm')),
  toast: true,
  order: ['startDate', 'startTime', 'interviewAttendeeList'],
  record: {
    meetingName: prospect.companyName ? prospect.companyName + t(key('title')) : '',
    businessScopeList: scopesOf(prospect),
    interviewAttendeeList: [],
    startDate: '',
    startTime: '',
    duration: '60',
    description: '',
  },
  fields: draft => [
    { name: 'meetingName', label: key('meetingName'), placeholder: key('meetingNamePlaceholder') },
    {
      name: 'companyName',
      heading: key('inviteCustomer'),
      label: key('customerName'),
      value: prospect.companyName,
      view: true,
    },
    { name: 'phoneNumber', label: key('phoneNumber'), value: prospect.phoneNumber, view: true },
    {
      name: 'businessScopeList',
      label: key('businessScope'),
      required: key('selectBusinessScope'),
      kind: 'custom',
      draw: () =>
        h(ScopeChoice, {
          modelValue: draft.businessScopeList,
          'onUpdate:modelValue': codes => (draft.businessScopeList = codes),
        }),
    },
    {
      ...attendeesField(draft, {
        title: key('selectAttendee'),
        nothingFound: key('noData'),
        searchFailed: key('searchStaffFailed'),
      }),
      label: key('attendees'),
      placeholder: key('addAttendee'),
      required: key('selectAttendees'),
    },
    {
      name: 'startDate',
      heading: key('startTime'),
      label: key('date'),
      kind: 'date',
      min: dayjs().format('YYYY-MM-DD'),
      placeholder: key('selectDate'),
      required: key('selectStartTime'),
    },
    {
      name: 'startTime',
      label: key('time'),
      kind: 'time',
      noSeconds: true,
      ...later(draft.startDate),
      placeholder: key('selectTime'),
      required: key('selectStartTime'),
    },
    {
      name: 'duration',
      label: key('duration'),
      kind: 'choice',
      options: Object.entries(durations).map(([value, name]) => ({ value, label: t(key(name)) })),
    },
    {
      name: 'description',
      label: key('description'),
      placeholder: key('descriptionPlaceholder'),
      multiline: true,
      maxlength: 200,
    },
  ],
})
