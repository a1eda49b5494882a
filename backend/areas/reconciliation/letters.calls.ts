import type * as api from '@/api/financeLetter'
import { fail, get, openTo, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { pdfOf } from '../../kit/pdf'
import type { User } from '../../world/people'
import { mayRead } from './accounts'
import { letters, submit, withBalances } from './letters'

const path = '/zentrik-finance/reconciliation-statement'

const lettersOf = (user: User) => letters.where(({ merchantCode }) => mayRead(user, merchantCode))

/** Stores only the answer; all other fields are ignored. */
function keepAnswer(user: User, { id, hasObjection, objectionRemark }: api.Letter) {
  const letter = lettersOf(user).get(id)
  if (user.department.code !== letter.merchantCode) fail(500, '只有对账函的客户可以填写')
  if (letter.subStatus === 1) failAsRepeat(500, '对账函已提交，不能再修改')
  if (hasObjection && !objectionRemark?.trim()) fail(500, '请输入异议说明')
  return letters.update(id, { hasObjection: hasObjection ? 1 : 0, objectionRemark: objectionRemark || null })
}

export default [
  post<typeof api.fetchLetterPage>(`${path}/page`)(({ user, body }) => lettersOf(user).page(body)),
  get<typeof api.getLetter>(`${path}/get-by-statement-number`)(({ user, query }) => {
    const letter = lettersOf(user).rows.find(
      ({ statementNumber }) => statementNumber === query.statementNumber,
    )
    return withBalances(letter ?? fail(500, '对账函不存在或无权查看'))
  }),
  post<typeof api.updateLetter>(`${path}/update`)(({ user, body }) => void keepAnswer(user, body)),
  post<typeof api.updateLetterObjection>(`${path}/update-objection`)(
    ({ user, body }) => void keepAnswer(user, body),
  ),
  post<typeof api.submitLetter>(`${path}/submit`)(({ user, body }) => void submit(keepAnswer(user, body))),

  // everybody who knows the address can read the file, so it contains no amounts
  ...openTo('browser', [
    get<Response>('/oss/letters/:name')(({ params }) => {
      const letter = letters.rows.find(({ pdfPath }) => pdfPath === `/oss/letters/${params.name}`)
      if (!letter) return new Response('Not found', { status: 404 })
      const lines = [
        '月度对账函',
        '',
        `编号：${letter.statementNumber}`,
        `期间：${letter.startDate} 至 ${letter.endDate}`,
        '',
        '请在应用内核对各账户的期初、期末余额。如有异议，请填写说明后提交。',
      ]
      return new Response(pdfOf(lines), { headers: { 'content-type': 'application/pdf' } })
    }),
  ]),
]
