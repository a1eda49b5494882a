import type { ChangeMembers, StoreChange } from '@/api/beforesaleStoreChange'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import { startApproval } from '../../world/approvals'
import { storeChangeRights } from '../../world/menu'
import type { Person, User } from '../../world/people'
import { place } from '../../world/places'
import { readableStores, storesOf } from '../../world/storeArchive'
import { fileChange, headCodeOf, rangesOf } from './filing'

export type Change = StoreChange & { id: string; storeChangeDTO: ChangeMembers }

export const changes = new Collection<Change>([])

const classes: Record<string, [type: '1' | '2' | '3' | '4', name: string] | undefined> = {
  1: ['1', '扩店'],
  2: ['1', '重装'],
  3: ['1', '扩店重装'],
  4: ['1', '门店迁址'],
  5: ['2', '经营范围变更'],
  6: ['2', '实控人变更'],
  7: ['2', '营业执照变更'],
  8: ['3', '直通车申请'],
  9: ['4', '抬头变更'],
  10: ['3', '直通车资料变更'],
}

const movesOf = ({ storeChangeDTO }: StoreChange) => storeChangeDTO?.adjustmentList ?? []
const storeCodesOf = (change: StoreChange) =>
  [change.storeCode, ...movesOf(change).map(move => move.fromStoreCode)].filter(code => code !== undefined)

export function ownedBy(user: User) {
  const own = new Set(storesOf(user).rows.map(({ storeCode }) => storeCode))
  return (change: Change) => user.kind === 'maker' || storeCodesOf(change).some(code => own.has(code))
}

let lastRowId = 700000

/** The stored content of a change, with ids for rows and names for regions. */
function kept(sent?: ChangeMembers | null): ChangeMembers {
  const named = (row: { county?: string }) => ({ ...row, ...(row?.county && place(row.county)) })
  return Object.fromEntries(
    Object.entries(sent ?? {}).map(([name, member]) => [
      name,
      Array.isArray(member)
        ? member.map(row => ({ ...named(row), id: row?.id || String(++lastRowId) }))
        : named(member),
    ]),
  )
}

export function store(sent: StoreChange, createTime = now()) {
  const { storeCode, storeName, businessStatus, changeClass = '' } = sent
  return changes.insert({
    storeCode,
    businessStatus,
    changeClass,
    createTime,
    storeName: storeName ?? movesOf(sent)[0]?.fromCustomerName,
    changeType: classes[changeClass]?.[0],
    applyCode: `BG2025${500101 + changes.rows.length}`,
    approvalStatus: '1',
    storeChangeDTO: kept(sent.storeChangeDTO),
  })
}

export function askApproval(change: Change, by: Person) {
  const [move] = movesOf(change)
  const { id, step } = startApproval<StoreChange & { flowEdit?: string }>(
    {
      pageKey: 'storeChangeDetail',
      urlQuery: { bizKey: change.applyCode },
      subject: `${change.storeName}，${classes[change.changeClass!]![1]}`,
      by,
      related: [...storeCodesOf(change), move?.fromMerchantCode, move?.toMerchantCode].filter(
        code => code !== undefined,
      ),
      steps: [
        { nodeId: 'review', values: { editAll: '1' } },
        { nodeId: 'finance', when: () => change.changeType === '1' },
      ],
      onAction({ data }) {
        if (data?.flowEdit === '1') change.storeChangeDTO = kept(data.storeChangeDTO)
      },
      onEnd(approved) {
        change.approvalStatus = approved ? '3' : '4'
        if (approved) fileChange(change)
      },
    },
    { createTime: change.createTime },
  )
  return Object.assign(change, { approvalStatus: '2', instanceId: id, nodeId: step.nodeId })
}

function openStoreOf(user: User, code?: string) {
  const found = storesOf(user).rows.find(({ storeCode }) => storeCode === code)
  if (!found) fail(500, '门店不存在或无权变更')
  if (found.storeStatus === '3') fail(500, `${found.storeName}已闭店，不能变更`)
  return found
}

function checkMoves(user: User, sent: StoreChange) {
  const moves = movesOf(sent).filter(({ change }) => change)
  if (!moves.length) fail(500, '请至少转移一家门店')
  for (const { fromStoreCode, fromCustomerCode, serviceRange } of moves) {
    const { storeName } = openStoreOf(user, fromStoreCode)
    if (headCodeOf(fromStoreCode, serviceRange) !== fromCustomerCode)
      fail(500, `${storeName}已不属于调出抬头`)
  }
}

function checkStore(user: User, { storeCode, changeClass, storeChangeDTO }: StoreChange) {
  const held = rangesOf(openStoreOf(user, storeCode))
  if (
    changeClass === '5' &&
    rangesOf(storeChangeDTO?.storeUserBasicInfoDTO).some(range => held.includes(range))
  )
    fail(500, '门店已有该经营范围')
}

const aboutWhom = (change: StoreChange) => change.storeCode ?? movesOf(change)[0]?.fromCustomerCode

export function apply(user: User, sent: StoreChange) {
  const [type] = classes[sent.changeClass ?? ''] ?? fail(400, '变更分类不正确')
  if (!storeChangeRights[type].for.includes(user.kind)) fail(500, '无权发起该类型的变更')
  if (type === '4') checkMoves(user, sent)
  else checkStore(user, sent)
  const running = changes.rows.filter(
    one => one.approvalStatus === '2' && one.changeClass === sent.changeClass,
  )
  if (running.some(one => aboutWhom(one) === aboutWhom(sent)))
    failAsRepeat(500, '已有审批中的同类变更，请勿重复提交')
  askApproval(store(sent), user)
}

/** The head's stores in a business range, without closed ones. */
export const storesOfHead = (user: User, serviceRange?: string, headCode?: string) =>
  readableStores(user).rows.filter(
    ({ storeCode, storeStatus }) =>
      !!headCode && storeStatus !== '3' && headCodeOf(storeCode, serviceRange) === headCode,
  )
