import DataInvitationSheet from './DataInvitationSheet.vue'
import { accepted, meetingInvitation, reasonOf } from './invitations'
import { meetingQuestion } from './meetingQuestion'
import {
  getResourcePoolDetail,
  submitInterviewInvitation,
  submitInvitationRecord,
  type DataInvitation,
  type Prospect,
} from '@/api/beforesaleProspect'
import { fillIn } from '@/components/form/fillIn'
import { payloadOf } from '@/components/prospect/payloadOf'
import { t } from '@/locale'
import { alert, Cancelled } from '@/shell/message'
import { openSheet } from '@/shell/sheets'
import { quietly } from '@/signin/failure'
import { RequestError } from '@/signin/request'
import { useWrite } from '@/utils/useWrite'

const key = (name: string) => `resourcePoolList.${name}`
const meetingKey = (name: string) => key(`dialogs.interviewInvitation.${name}`)

/** For `.catch`: shows a refusal only in a dialog, and the sheet below stays open. */
const warn = (wordless: string) => async (error: unknown) => {
  if (!(error instanceof RequestError) || error.claimed) throw error
  await alert(reasonOf(error.claim(), wordless), { title: t(meetingKey('tip')), icon: 'warning' })
  throw new Cancelled()
}

const tell = (title: string, text: string) =>
  alert(text, { title: t(title), icon: 'success', confirmText: t(key('acknowledge')) })

/** Loads the details if the row lacks fields for the invitations. If that fails, the row has to do. */
async function completed(row: Prospect): Promise<Prospect> {
  if (row.resourceType && row.businessScope) return row
  const detail = await getResourcePoolDetail(row.id!).then(payloadOf).catch(quietly)
  return {
    ...row,
    resourceType: detail?.resourceType || row.resourceType,
    businessScope: detail?.businessScope || row.businessScope,
  }
}

/** Asks which invitation to send to a prospect, and sends it. `invited` runs after a success. */
export function useCooperation(invited: () => void) {
  const write = useWrite()

  async function inviteToMeeting(prospect: Prospect) {
    let meetingId = ''
    await fillIn({
      ...meetingQuestion(prospect),
      async save(meeting) {
        await write(
          async (body: ReturnType<typeof meetingInvitation>) => {
            meetingId = String(
              accepted(await submitInterviewInvitation(body), meetingKey('operationFailed')) ?? '',
            )
          },
          meetingInvitation(prospect, meeting),
          { key: `invite prospect ${prospect.id} to a meeting`, name: prospect.companyName },
        ).catch(warn(meetingKey('operationFailedRetry')))
        invited()
      },
    })
    const phone = prospect.phoneNumber ?? ''
    await tell(key('meetingSent.title'), t(key('meetingSent.text'), { phone, meetingId }))
  }

  async function inviteToFillIn(prospect: Prospect) {
    async function send(invitation: DataInvitation) {
      await write(
        async (body: DataInvitation) =>
          void accepted(await submitInvitationRecord(body), key('inviteFailed')),
        invitation,
        { key: `ask prospect ${prospect.id} for its data`, name: prospect.companyName },
      ).catch(warn(key('inviteFailed')))
      invited()
    }
    await openSheet(DataInvitationSheet, { prospect, send })
    const text = [t(key('inviteMessagePrefix')), prospect.phoneNumber, t(key('inviteMessageSuffix'))]
    await tell(key('inviteCompleted'), text.join(''))
  }

  let choice = { way: 'invitation' }
  return async function cooperate(row: Prospect) {
    const prospect = await completed(row)
    const options = [
      { value: 'invitation', label: t(meetingKey('title')) },
      { value: 'process', label: t(key('startProcess')) },
    ]
    choice = await fillIn({
      title: t(key('cooperate')),
      confirmText: t(meetingKey('confirm')),
      record: choice,
      fields: () => [{ name: 'way', label: prospect.companyName ?? '', kind: 'choice', options }],
    })
    await (choice.way === 'invitation' ? inviteToMeeting : inviteToFillIn)(prospect)
  }
}
