import { computed, watch, watchEffect, type Ref } from 'vue'
import { choose, FormValidator, label } from './wording'
import { fetchHeaderInfoList } from '@/api/beforesaleStore'
import { fetchAgentChannelInfo, fetchCustomerTypeRegionInfo } from '@/api/beforesaleStoreProfile'
import type { Field } from '@/components/form/useForm'
import { pick } from '@/components/picker/pick'
import type { Values } from '@/components/store/section'
import { t } from '@/locale'
import { dataOf } from '@/signin/reply'
import { optionsIn } from '@/utils/late'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'
import { useLatest } from '@/utils/useLatest'

const sides = {
  sales: {
    category: '1',
    storedCode: 'sapCustomerCode',
    code: 'agentBelongingHeaderCode',
    name: 'agentBelongingHeaderName',
    person: 'systemUserId',
    async readPerson(merchantCode: string) {
      const channel = dataOf(await fetchAgentChannelInfo({ merchantCode }))
      return [channel?.salesperson, channel?.salespersonName]
    },
  },
  service: {
    category: '2',
    storedCode: 'customerCode',
    code: 'serviceBelongHeaderCode',
    name: 'serviceBelongHeaderName',
    person: 'serviceManager',
    async readPerson(merchantCode: string) {
      const data = dataOf(await fetchCustomerTypeRegionInfo({ merchantCode }))
      const region = data?.data ?? data
      return [region?.serviceManager, region?.serviceManagerName]
    },
  },
} as const

/**
 * Two rows with options from the customer group: the billing headers and the person in charge. `group` is undefined if
 * this side has no tab or no record yet.
 */
export function useGroupOffer<Row>(
  which: keyof typeof sides,
  draft: Ref<Row>,
  group: () => string | undefined,
  view: boolean,
) {
  const side = sides[which]
  const record = () => draft.value as Values

  const headers = useLatest(async (merchantCode: string) => {
    const all = merchantCode ? dataOf(await fetchHeaderInfoList({ merchantCode })) : []
    return (Array.isArray(all) ? all : [])
      .filter(one => listOf(one.serviceCategoryList).some(code => sameCode(code, side.category)))
      .map(one => ({ code: one[side.storedCode] ?? '', name: one.customerName ?? '' }))
  })
  const people = useLatest(async (merchantCode: string) => {
    const [value, name] = merchantCode ? await side.readPerson(merchantCode) : []
    return value ? [{ value, label: name || value }] : []
  })

  const setHeader = ({ code, name }: { code: string; name: string }) =>
    Object.assign(record(), { [side.code]: code, [side.name]: name })

  watch(
    group,
    merchantCode => {
      if (merchantCode === undefined) return
      void people.load(merchantCode)
      if (view) return
      void headers.load(merchantCode)
      if (!merchantCode) setHeader({ code: '', name: '' })
    },
    { immediate: true },
  )

  watchEffect(() => {
    if (view) return
    const { [side.person]: person, [side.code]: code, [side.name]: name } = record()
    if (person && people.data?.every(({ value }) => !sameCode(value, person))) record()[side.person] = ''
    const listed = headers.data?.find(one => (code ? sameCode(one.code, code) : name && one.name === name))
    if (listed?.name && !isAmong({ code, name })) setHeader(listed)
  })

  function isAmong({ code, name }: Values) {
    return !!headers.data?.some(one => one.code === code && one.name === name)
  }

  /** The options. They always include the stored header, even if the group does not have it. */
  const offered = computed(() => {
    const own = { code: record()[side.code] as string, name: record()[side.name] as string }
    const all = [...(own.code && own.name && !isAmong(own) ? [own] : []), ...(headers.data ?? [])]
    const rows = all.filter(({ name }) => name).map(one => ({ ...one, key: `${one.code} ${one.name}` }))
    return { rows, late: optionsIn(headers).late }
  })

  async function pickHeader() {
    setHeader(
      await pick<(typeof offered.value.rows)[number]>({
        title: t(label(side.name)),
        code: 'key',
        label: 'name',
        note: 'code',
        chosen: [`${String(record()[side.code])} ${String(record()[side.name])}`],
        get rows() {
          return offered.value
        },
      }),
    )
  }

  return () =>
    [
      {
        name: side.name,
        label: label(side.name),
        placeholder: choose(label(side.name)),
        ...FormValidator.required(label(side.name)),
        kind: 'tap',
        onOpen: pickHeader,
      },
      {
        name: side.person,
        label: label(side.person),
        placeholder: choose(label(side.person)),
        kind: 'select',
        options: optionsIn(people),
      },
    ] satisfies Field[] as Field<keyof Row & string>[]
}
