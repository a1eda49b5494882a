import { blankController } from './record'
import { asks, readingTexts, text } from './wording'
import type { StoreController } from '@/api/beforesaleStore'
import type { ListLook } from '@/components/dossier/childList'
import { controllerFields } from '@/components/store/controllerFields'
import { firstFault, fits } from '@/components/store/faults'
import type { Choices } from '@/components/store/useChoices'
import { t } from '@/locale'
import { idCardPattern, phonePattern } from '@/utils/patterns'
import { sameCode } from '@/utils/sameCode'

const fault = (what: string, number = 1) => t(text(`validation.controller${what}`), [number])

export const controllerTab = (choices: Choices): ListLook<StoreController> => ({
  name: text('fields.actualController'),
  texts: {
    add: text('controller.addController'),
    empty: text('emptyStates.noControllerInfo'),
    tooMany: text('controller.maxOneController'),
    ask: text('controller.confirmDelete'),
    askTitle: text('common.confirmDelete'),
    added: text('operations.addSuccess'),
  },
  max: 1,
  title: controller => controller.actualControllerName,
  facts: [
    { label: text('controller.idCardNumber'), field: 'actualControllerIdcard', as: 'code' },
    { label: text('controller.phoneNumber'), field: 'controllerPhone', as: 'code' },
    {
      label: text('controller.relationship'),
      field: 'relationshipWithLegalPerson',
      dict: 'store_actual_controller_relationship',
    },
    { label: text('controller.status'), field: 'statusType', dict: 'store_actual_controller_status' },
    { label: text('fields.idCardPhoto'), field: 'actualControllerIdCardImageUrls', as: 'files' },
  ],
  blank: blankController,
  fields: controller =>
    controllerFields(controller, {
      choices,
      photos: { texts: readingTexts },
      rows: {
        actualControllerIdCardImageUrls: {
          label: text('fields.idCardPhoto'),
          tip: text('messages.pleaseUploadIdCardPhoto'),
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
        text('validation.mustSetActiveController')
      : text('validation.atLeastOneController'),
  checkRow: (controller, n) =>
    firstFault(controller, [
      ['actualControllerName', fault('NameRequired', n)],
      ['actualControllerIdcard', fault('IdCardRequired', n), idCardPattern, fault('IdCardInvalid', n)],
      ['controllerPhone', fault('PhoneRequired', n), phonePattern, fault('PhoneInvalid', n)],
      ['relationshipWithLegalPerson', fault('RelationshipRequired', n)],
      ['statusType', fault('StatusRequired', n)],
    ]),
})
