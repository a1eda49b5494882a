/*
 * Describes the list of people in charge of a customer for the shared child list: the facts on a
 * card, how a row is made ready for its edit sheet, and the rows of that sheet. The caller passes
 * a function that turns a dictionary's name into options, which card and sheet both use.
 */
import { codeFact, country, fact, placeFacts, placeRows, select, sheetTexts, text } from './profileRows'
import type { ChannelStaff } from '@/api/beforesaleCustomer'
import type { ListLook } from '@/components/dossier/childList'
import type { Option } from '@/components/form/options'
import type { MaybeLate } from '@/utils/late'

/**
 * One level is enough. Empty texts do not count, so the blanks set by `prepare` never make a
 * region.
 */
const hasPlace = (person?: ChannelStaff) => !!(person?.province || person?.city || person?.county)

/** The staff in charge of a customer. The region is shown only for people who were stored with one. */
export const channelStaffLook = (
  options: (dictionary: string) => MaybeLate<Option>,
  customerId: string,
  view: boolean,
): ListLook<ChannelStaff> => ({
  name: 'customerProfile.lists.staff',
  texts: sheetTexts,
  append: true,
  title: person => person.staffName || person.customerName,
  facts: [
    fact('customerName'),
    fact('staffName'),
    fact('staffCode'),
    codeFact('staffType', options('staff_type')),
    fact('mobilePhone'),
    fact('enterpriseWechatAccount'),
    codeFact('approvalStatus', options('approval_status'), false, { label: 'reviewStatus' }),
    ...placeFacts(true, { when: hasPlace }),
  ],
  // Stored values replace the blanks because they are spread after them. The last two fields come
  // later still, so a row always gets this customer's id, whatever it held.
  prepare: person => ({
    customerName: '',
    staffName: '',
    staffCode: '',
    staffType: '',
    mobilePhone: '',
    approvalStatus: '',
    enterpriseWechatAccount: '',
    province: '',
    city: '',
    county: '',
    ...person,
    country: person.country || 'CN',
    basicInfoId: customerId,
  }),
  // The region depends on the row in the list, not on the draft, so its rows do not vanish while
  // the user clears them. A new row has no entry and gets none.
  fields: (draft, entry) => [
    text('customerName', { maxlength: 100 }),
    text('staffName', { maxlength: 50, required: true }),
    text('staffCode', { maxlength: 50 }),
    select('staffType', options('staff_type')),
    text('mobilePhone', { type: 'tel', maxlength: 20, placeholder: 'customerProfile.enterMobile' }),
    text('enterpriseWechatAccount', { maxlength: 100 }),
    select('approvalStatus', options('approval_status'), { label: 'reviewStatus' }),
    ...(hasPlace(entry?.row) ? [country(), ...placeRows(draft, view)] : []),
  ],
})
