import { expect, it } from 'vitest'
import {
  buildBpmData,
  canEditCurrentPlatformFields,
  normalizeBusinessLicenseList,
  normalizePlatformForm,
} from './listing'
import { platformConfigs } from '@/components/store/platforms'

it.each([
  [{ isEdit: '1' }, true],
  [{ isEdit: '1', taskId: '' }, false],
  [{ isEdit: '0', edit: '1' }, false],
  [{ isEdit: '0', edit: true }, true],
  [{ edit: 1, canEdit: '0', editAll: '1' }, false],
  [{ edit: 1, isCurrentUserCanEdit: null, currentUserCanEdit: true }, true],
  [{ edit: 1, canEdit: null }, false],
])('editing with %j: %s', (query, editable) => {
  expect(canEditCurrentPlatformFields({ taskId: 'DS1', ...query })).toBe(editable)
})

it('gives back the record with what the application knew and what the approver entered', () => {
  const platform = platformConfigs[0]!
  const application = { applyCode: 'DS1', onlineStoreId: '88', onlineStoreName: '旧名' }
  const stored = {
    applyCode: null,
    tmVerificationAccount: '7',
    storeBusinessLicenseInfo: { currentlyValid: 1 as never },
  }
  const form = { ...normalizePlatformForm(platform, stored, application), jdStoreName: '新名' }
  const licences = normalizeBusinessLicenseList(stored)

  expect(buildBpmData({ application, platform, licences }, form, true)).toMatchObject({
    applyCode: 'DS1',
    onlineStoreCode: '88',
    onlineStoreName: '新名',
    jdWalletVerificationAccount: '7',
    storeBusinessLicenseInfo: { currentlyValid: true },
    flowEdit: '1',
  })
})
