/*
 * Keeps a list of sample notices for each person and answers the calls that page, mark, pin and
 * remove them. All notices lie in one collection in memory, so changes last as long as the
 * process. Each handler goes through `of`, which narrows the collection to the caller's notices;
 * another person's id therefore ends in the same error as an unknown one.
 */
import type {
  fetchNoticePage,
  markNoticeRead,
  markNoticesRead,
  removeNotice,
  setNoticeSticky,
} from '@/api/resource'
import { get, post } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import { people, type User } from '../../world/people'
import { hoursAgo, rows } from '../../kit/sample'

interface Notice {
  id: string
  person: string
  title: string
  content: string
  send_date: string
  is_read: '0' | '1'
  is_sticky: '0' | '1'
  is_public: '0' | '1'
  source: string
  mobile_url: string
}

/**
 * Title, content and the page to open; an empty address means that the notice has none.
 */
const texts = [
  ['您有新的待办', '有一条流程等待您审批，请及时处理。', '/pages/todo/index'],
  ['订单已发货', '您的备件订单已由仓库发出，预计三天内送达。', ''],
  ['旧件返厂提醒', '本月旧件请于月底前返厂，逾期将影响结算。', ''],
  ['系统升级通知', '本周六凌晨系统升级，届时暂停服务约两小时。', ''],
  ['新品上架', '冬季配件已上架，欢迎在衍生品中选购。', ''],
]

/**
 * The rows come without an id, so the collection numbers them. `send_time` is a search field that
 * reads `send_date`.
 */
const sent = new Collection<Notice>(
  people.flatMap(person =>
    rows(36, i => {
      // The texts repeat every five notices, so index 7 has the third text and was sent 1 + 7 × 17
      // = 120 hours ago.
      const [title, content, mobile_url] = texts[i % texts.length]
      const flag = (is: boolean) => (is ? '1' : '0')
      return {
        person: person.id,
        title,
        content,
        mobile_url,
        send_date: hoursAgo(1 + i * 17),
        is_read: flag(i > 3),
        is_sticky: flag(i === 8),
        is_public: flag(i % texts.length > 2),
        source: 'system',
      }
    }),
  ),
  { send_time: notice => notice.send_date },
)

const isUnread = (notice: Notice) => notice.is_read === '0'
/** The user's own notices. */
const of = (user: User) => sent.where(notice => notice.person === user.id)

/**
 * Removal looks up all ids before it deletes, so one foreign id leaves the whole list as it was.
 */
export default [
  get<number>('/vexor-resource/message/statistic')(({ user }) => of(user).rows.filter(isUnread).length),
  post<typeof fetchNoticePage>('/vexor-resource/message/notification/page')(({ user, body }) =>
    of(user).page(body),
  ),
  post<typeof setNoticeSticky, Pick<Notice, 'id' | 'is_sticky'>>('/vexor-resource/message/top')(
    ({ user, body }) => of(user).update(body.id, { is_sticky: body.is_sticky }),
  ),
  post<typeof markNoticeRead, Pick<Notice, 'id' | 'is_read'>>('/vexor-resource/message/markRead')(
    ({ user, body }) => of(user).update(body.id, { is_read: body.is_read }),
  ),
  post<typeof removeNotice, { ids: string }>('/vexor-resource/message/remove')(({ user, body }) =>
    of(user).remove(body.ids.split(',')),
  ),
  get<typeof markNoticesRead>('/vexor-resource/message/allRead')(({ user, query }) =>
    query.ids.split(',').map(id => of(user).update(id, { is_read: '1' })),
  ),
]
