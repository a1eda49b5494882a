/*
 * Measures how fast a form of six steps for a new customer moves on, and how typing in its first
 * step feels. `draft` holds values for every step and is stored as text before the form opens, so
 * that the main button can lead from step to step. `timeNext` is called five times, and then step
 * 1 is opened again for the typing.
 */
import { median, report, signIn, takePhone, typeQuantity } from '../phone.mjs'

/**
 * Gives every name in the list the same value: `all('1', 'billingType isMailed')` becomes `{
 * billingType: '1', isMailed: '1' }`. An array is shared by its names, which does no harm as the
 * draft is turned into JSON.
 */
const all = (value, names) => Object.fromEntries(names.split(' ').map(name => [name, value]))
const photo = '/oss/sample/document/证件.svg'
const region = { province: '330000', city: '330100', county: '330106', cityName: '杭州市' }

/** A draft. Steps 4 and 5 take further values from step 1. */
const draft = {
  step1Data: {
    ...region,
    ...all(photo, 'businessLicense taxQualificationCertificate legalPersonIdcardFront legalPersonIdcardBack'),
    ...all('杭州晓风电动车有限公司', 'businessLicenseName registeredAddress businessAddress'),
    ...all('陈晓东', 'customerAbbreviation legalPerson actualController'),
    ...all('13805710001', 'registeredPhone legalPersonPhone controllerPhone legalPersonIdcard'),
    ...all('1', 'taxpayerQualification legalRelation'),
    filingTypesList: ['2'],
    legalPersonEmail: 'chen@example.com',
  },
  step2Data: {
    ...all('308331012280', 'unionPayNumber paymentBankAccount'),
    ...all(photo, 'accountOpeningPermit legalPersonBankCardFront legalPersonBankCardBack'),
    bankCardType: '1',
    bankName: '招商银行杭州西湖支行',
  },
  step3Data: {
    ...all(['1', '2'], 'serviceNetworkList serviceFunctionList serviceCategoryList authorizationTypeList'),
    ...all('5000', 'afterSalesDeposit sparePartsDeposit'),
  },
  step4Data: all('1', 'billingType isMailed'),
  step5Data: { addressFullName: '晓风中心仓', addrServiceRangeList: ['1'], area: '120' },
  step6Data: {
    ...all([photo, photo], 'legalPersonIdcardFrontFiles legalPersonBankCardFiles businessLicenseFiles'),
    ...all([photo], 'taxQualificationFiles accountOpeningPermitFiles afterSalesCommitmentFiles'),
  },
}

/** The time from a tap on the main button until the next step is visible. */
const timeNext = page =>
  page.evaluate(async () => {
    // Limited to the front page, as an inert page beneath could have a footer button too.
    const onTop = selector => document.querySelector(`.page-host:not([inert]) ${selector}`)
    const before = onTop('[aria-current=step]')
    const start = performance.now()
    onTop('footer .van-button--primary').click()
    // Compares elements, not texts: the step has changed when another element carries
    // `aria-current`. A form that refuses to go on ends in the error after 5 seconds.
    while (onTop('[aria-current=step]') === before) {
      if (performance.now() > start + 5000) throw new Error(`The step stayed at ${before.textContent}`)
      await new Promise(setTimeout)
    }
    await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
    return performance.now() - start
  })

/** All six steps are filled in. Each is measured when it is drawn for the first time. */
export async function onboarding() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'maker')
  await page.evaluate(
    text => localStorage.setItem('customer_profile_creation_draft', text),
    JSON.stringify(draft),
  )
  await page.goto('/pages/customer-management/customer-profile-creation/index')
  await top().getByText('企业基本信息').waitFor()
  const times = []
  // Step 6 has no next one, so five taps are timed.
  for (let step = 1; step < 6; step++) {
    await page.waitForTimeout(1200)
    times.push(await timeNext(page))
  }
  report('new customer: the next step is shown', `${Math.round(median(times))} ms`, '100 ms')

  await top().getByRole('navigation').getByText('基本信息').click()
  await typeQuantity(page, top().getByLabel('营业执照号码'), 'step 1 of a new customer')
}
