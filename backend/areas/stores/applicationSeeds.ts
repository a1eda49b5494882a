/*
 * Fills the collection of store applications with samples in different states: some await
 * approval, two have been decided, and the rest are older ones with a fixed status. `sample`
 * builds and stores one application, which `askApproval`, `handle` or `approve` then moves on. The
 * order of creation matters, because application codes follow from the number of rows.
 */
import type { StoreApplication } from '@/api/beforesaleStoreApply'
import { picture } from '../../kit/pictures'
import { hoursAgo, rows } from '../../kit/sample'
import { handle, tasks } from '../../world/approvals'
import { people } from '../../world/people'
import { sampleStore } from '../../world/storeSamples'
import { approve, askApproval, store } from './applications'

const [maker, provider, agent] = ['maker', 'provider', 'agent'].map(name =>
  people.find(({ account }) => account === name)!,
)
const counties = ['320581', '320582', '320583', '320585', '320508']

/**
 * `i` selects the store data, the county and the range, so the callers use separate ranges of it:
 * 0 to 3, 4 and 5, and from 6 on. `more` is spread last and can replace any default.
 */
function sample(i: number, hours: number, more: StoreApplication = {}, by = agent!) {
  const [county, range] =
    by === agent ? [counties[i % counties.length]!, ['1', '1,2', '2'][i % 3]!] : ['330112', '2']
  const fields = sampleStore(50 + i, by.departments[0]!, county, range)
  const check = { customerResourcePoolId: '6005', businessScopeList: ['1', '2'] }
  return store({ ...fields, ...check, ...more }, hoursAgo(hours))
}

export function seedApplications() {
  // sample approvals show the first of these applications
  const waiting: [flags: Record<string, string>, StoreApplication?][] = [
    [{}],
    [
      { edit: '1' },
      { applicationType: '2', originalStore: 'MD320508', originalStoreName: '新程姑苏观前街店' },
    ],
    [{ editAll: '1' }, { storeDecorationLevel: '5', storeProfitModelUrls: picture('document', '盈利模型') }],
    [
      { noShowStoreName: '1' },
      { customerResourcePoolId: '6009', remark: '本人经营摩托车行十二年，客源稳定。' },
    ],
  ]
  waiting.forEach(([flags, more], i) => askApproval(sample(i, 20 + i * 7, more), agent!, flags))

  // The applications are 150 and 180 hours old and the decisions 130 hours old, so each decision
  // follows its application.
  for (const [i, action] of ['agree', 'reject'].entries()) {
    const { instanceId } = askApproval(sample(4 + i, 150 + i * 30), agent!)
    const task = tasks.rows.find(({ instance }) => instance.id === instanceId)!
    handle(task, { action, opinion: i ? '与现有门店距离过近' : '同意' }, maker!, hoursAgo(130))
  }

  rows(22, i => {
    // Every fifth application belongs to the provider, the others to the agent.
    const by = i % 5 === 4 ? provider! : agent!
    const application = sample(6 + i, 260 + i * 110, {}, by)
    application.approvalStatus = [1, 3, 4, 5, 6, 4][i % 6]
    // Status 4 needs more than the number: `approve` also opens the store and plans its set-up.
    // The creation time is passed so that the set-up is not dated now.
    if (application.approvalStatus === 4) approve(application, by, application.createTime)
  })
}
