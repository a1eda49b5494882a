/*
 * Sets up the list of actual controllers for `useCustomerList`: how a row is titled and
 * summarised, which fields its form has and what is checked before a save. `isChange` selects the
 * dictionary, the length limits and whether saving asks the backend first. The list name is also
 * the key under which the payload picks up the rows, so the two must agree.
 */
import type { Profile } from './profile'
import { blanks, filled } from './values'
import { useCustomerList } from './useCustomerList'
import {
  fetchActualControllerPage,
  verifyControllerPhoneChanged,
  type ActualController,
} from '@/api/beforesaleCustomer'
import { codeFact, fact, select, text } from '@/components/customer/profileRows'
import type { ListLook } from '@/components/dossier/childList'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { idCardPattern, phonePattern } from '@/utils/patterns'

const blank = blanks(
  'actualController',
  'actualControllerIdcard',
  'controllerPhone',
  'legalRelation',
  'actualControllerStatus',
)

/**
 * Resolves to nothing on success, because only a failure matters to the caller: a rejected
 * request, or an error thrown by `dataOf`, ends in the `catch` of `beforeSave`.
 */
const verify = async (controller: ActualController) =>
  void dataOf(await verifyControllerPhoneChanged(controller))

export function useControllers(profile: Profile) {
  const { isChange, dict } = profile
  const relations = () => dict.options(isChange ? 'store_actual_controller_relationship' : 'legal_relation')
  const states = () => dict.options('store_actual_controller_status')
  const chosen = { required: true, placeholder: 'common.pleaseSelect' }

  // A function rather than a constant, so the dictionary options are read anew on each call.
  const look = (): ListLook<ActualController> => ({
    name: 'customerProfile.lists.controller',
    texts: { add: 'customerProfile.addController' },
    viewActions: [],
    title: controller => controller.actualController,
    facts: [
      fact('actualController'),
      fact('actualControllerIdcard'),
      fact('controllerPhone'),
      codeFact('legalRelation', relations(), isChange),
      codeFact('actualControllerStatus', states(), isChange),
    ],
    // The spread keeps what the form does not show, such as the id; the result of `filled` comes
    // second and so decides the five text fields.
    prepare: controller => ({ ...controller, ...filled(blank, controller) }),
    fields: () => [
      text('actualController', { required: true, maxlength: isChange ? 50 : 20 }),
      text('actualControllerIdcard', {
        required: true,
        type: 'idcard',
        maxlength: 18,
        // A check yields `false` for a matching value and the key of the message for any other.
        check: number => !idCardPattern.test(number) && 'customerProfile.wrong.idCard',
      }),
      text('controllerPhone', {
        required: true,
        type: 'tel',
        maxlength: 11,
        check: phone => !phonePattern.test(phone) && 'customerProfile.wrong.phone',
      }),
      select('legalRelation', relations(), chosen),
      select('actualControllerStatus', states(), chosen),
    ],
    // Asks the backend only in a change and only if an `entry` is passed. In all other cases it
    // resolves without a request.
    async beforeSave(controller, _others, entry) {
      if (isChange && entry) await verify(controller).catch(failsWith(t('customerProfile.failed.update')))
    },
  })

  return useCustomerList(
    profile,
    {
      name: 'actualControllerInfoList',
      fetch: fetchActualControllerPage,
      change: {
        type: 'ActualControllerInfo',
        marks: 'named',
        headings: ['customerProfile.headings.old', 'customerProfile.headings.new'],
      },
    },
    look,
  )
}
