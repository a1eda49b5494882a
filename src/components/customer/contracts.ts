/*
 * Shows a customer's contracts as cards, each with a sheet that can only be viewed. The helpers
 * for times serve both places: one builds a fact for a card and the other a row for the sheet, and
 * both format through the same function. The caller supplies the options for the status.
 */
import { about, codeFact, fact, placeFacts, placeRows, select, text } from './profileRows'
import type { Contract } from '@/api/beforesaleContract'
import type { ListLook } from '@/components/dossier/childList'
import type { Option } from '@/components/form/options'
import { t } from '@/locale'
import type { MaybeLate } from '@/utils/late'
import { showTime } from '@/utils/showTime'

/** The names of contract statuses in a change. They are not taken from the dictionary. */
export const contractStatusLabels = (): Option[] =>
  ['1', '2', '3', '4', '5', '6'].map(value => ({
    value,
    label: t(`customerProfile.contractStatus.${value}`),
  }))

/**
 * Only a number is formatted, including 0. A text or a missing time passes through unchanged.
 */
const formatContractTime = (time: unknown) =>
  typeof time === 'number' ? showTime(time, 'YYYY-MM-DD HH:mm:ss') : time

type Time = 'signDate' | 'startTime' | 'endTime' | 'approvalTime'
const timeFact = (field: Time) =>
  fact<Contract>(field, { value: contract => formatContractTime(contract[field]) })
/**
 * Unlike the fact, which gets its contract when it is drawn, this row needs the contract at once,
 * to compute its value.
 */
const timeRow = (contract: Contract, name: Time) =>
  text(name, { value: formatContractTime(contract[name]), placeholder: about('choose', name) })

/**
 * The number may be stored under five names. The first that is not empty wins, so their order
 * matters.
 */
const oaNumber = (one: Contract) =>
  one.oaContractCode || one.contractNoOa || one.contract_no_oa || one.oaContractNo || one.contractNoOA

/** A customer's contracts, read-only. */
export const contractLook = (states: MaybeLate<Option>): ListLook<Contract> => ({
  name: 'customerProfile.lists.contract',
  actions: ['view'],
  title: contract => contract.contractName,
  facts: [
    fact('contractNo'),
    fact('contractNoOa'),
    fact('contractName'),
    fact('templateName'),
    timeFact('signDate'),
    codeFact('contractStatus', states, true),
    fact('contractAmount', {
      // A missing or empty amount, or the number 0, gives an empty text instead of a lone currency
      // sign; 1200 gives "¥1200".
      value: ({ contractAmount }) => (contractAmount ? `¥${contractAmount}` : ''),
      as: 'amount',
    }),
    ...placeFacts(),
    fact('contractDescribe'),
    ...(['startTime', 'endTime', 'approvalTime'] as const).map(timeFact),
  ],
  form: { viewPlaceholders: true },
  fields: contract => [
    text('contractNo'),
    text('contractNoOa', { value: oaNumber(contract) }),
    text('contractName'),
    text('templateName'),
    timeRow(contract, 'signDate'),
    select('contractStatus', states),
    text('contractAmount', { type: 'digit' }),
    ...placeRows(contract, true),
    text('contractDescribe'),
    ...(['startTime', 'endTime', 'approvalTime'] as const).map(name => timeRow(contract, name)),
  ],
})
