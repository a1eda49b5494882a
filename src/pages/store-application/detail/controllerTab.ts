import { blankController } from './record'
import { asks, readingTexts, key } from './wording'
import type { StoreController } from '@/api/beforesaleStore'
import type { ListLook } from '@/components/dossier/childList'
import { controllerFields } from '@/components/store/controllerFields'
import { firstFault, fits } from '@/components/store/faults'
import type { Choices } from '@/components/store/useChoices'
import { t } from '@/locale'
import { idCardPattern, phonePattern } from '@/utils/patterns'
import { sameCode } from '@/utils/sameCode'

const fault = (what: string, number = 1) => t(key(`validation.controller${what}`), [number])

export const controllerTab = (choices: Choices): ListLook<StoreController> => ({
  name: key('fields.actualController'),
  texts: {
    add: key('controller.addController'),
    empty: key('emptyStates.noControllerInfo'),
    tooMany: key('controller.maxOneController'),
    ask: key('controller.confirmDelete'),
    askTitle: key('common.confirmDelete'),
    added: key('operations.addSuccess'),
  },
  max: 1,
  title: controller => controller.actualControllerName,
  facts: [
    { label: key('controller.idCardNumber'), field: 'actualControllerIdcard', as: 'code' },
    { label: key('controller.phoneNumber'), field: 'controllerPhone', as: 'code' },
    {
      label: key('controller.relationship'),
      field: 'relationshipWithLegalPerson',
      dict: 'store_actual_controller_relationship',
    },
    { label: key('controller.status'), field: 'statusType', dict: 'store_actual_controller_status' },
    { label: key('fields.idCardPhoto'), field: 'actualControllerIdCardImageUrls', as: 'files' },
  ],
  blank: blankController,
  fields: controller =>
    controllerFields(controller, {
      choices,
      photos: { texts: readingTexts },
      rows: {
        actualControllerIdCardImageUrls: {
          label: key('fields.idCardPhoto'),
          tip: key('messages.pleaseUploadIdCardPhoto'),
        },
        actualControllerName: asks('controller.enterControllerName'),
        actualControllerIdcard: {
          ...asks('controller.enterIdCardNumber'),
          ...fits(idCardPattern, fault('IdCardInvalid')),
        },
        controllerPhone: {
          ...asks('controller.enterPhoneNumber'),
          ...fits(phonePattern, fault('PhoneInvalid')),
        },
        relationshipWithLegalPerson: asks(
          'controller.relationship',
          'placeholders.pleaseSelect',
          'controller.selectRelationship',
        ),
        statusType: {
          ...asks('controller.status', 'placeholders.pleaseSelect'),
          required: fault('StatusRequired'),
        },
      },
    }),
  check: controllers =>
    controllers.length
      ? !controllers.some(({ statusType }) => sameCode(statusType, '1')) &&
        key('validation.mustSetActiveController')
      : key('validation.atLeastOneController'),
  checkRow: (controller, n) =>
    firstFault(controller, [
      ['actualControllerName', fault('NameRequired', n)],
      ['actualControllerIdcard', fault('IdCardRequired', n), idCardPattern, fault('IdCardInvalid', n)],
      ['controllerPhone', fault('PhoneRequired', n), phonePattern, fault('PhoneInvalid', n)],
      ['relationshipWithLegalPerson', fault('RelationshipRequired', n)],
      ['statusType', fault('StatusRequired', n)],
    ]),
})
