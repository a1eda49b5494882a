import { computed, ref, shallowRef, type Ref } from 'vue'
import { codeOf, productOf, type Collected, type Collecting } from './collected'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { RequestError } from '@/signin/request'
import { sumBy } from '@/utils/decimal'
import { withoutBlanks } from '@/utils/pastedNumber'

/** The state of `UnitCollectSheet`. `held`: codes that are already on the page. */
export function useCollecting<Entry extends Collected>(
  record: () => Collecting<Entry>,
  held: () => string[],
) {
  const units = shallowRef<Entry[]>([])
  const goods = ref([]) as Ref<Entry[]>
  const typed = ref('')
  const typedCode = () => withoutBlanks(typed.value).toUpperCase()

  /** The running look-ups by code. Each resolves to whether it has added its unit. */
  const running = new Map<string, Promise<boolean>>()
  const looking = ref(0)
  let opening = 0

  const refuse = (reason: string) => (toast(reason), false)
  const has = (code: string) => held().includes(code) || units.value.some(unit => codeOf(unit) === code)

  async function lookUp(code: string) {
    const askedIn = opening
    const { data, msg } = await record().find(code)
    if (askedIn !== opening) return false
    if (!data) return refuse(msg || t('vehicleOrder.unitNotFound'))
    // the reply may spell the code differently, and another look-up may have added the unit meanwhile
    if (has(codeOf(data))) return refuse(t('agentProviderOrder.vinOrSnExists'))
    units.value = [...units.value, data]
    if (typedCode() === code) typed.value = ''
    return true
  }

  async function add(code: string) {
    if (!code || running.has(code)) return
    if (has(code)) return void refuse(t('agentProviderOrder.vinOrSnExists'))
    const lookup = lookUp(code).catch((error: unknown) => {
      if (!(error instanceof RequestError)) throw error
      error.tellHere()
      return false
    })
    looking.value = running.set(code, lookup).size
    await lookup.finally(() => {
      if (running.get(code) === lookup) running.delete(code)
      looking.value = running.size
    })
  }

  /** The last code that was refused. Leaving the field does not show the message again. */
  let tried = ''
  async function enter() {
    tried = typed.value
    await add(typedCode()).finally(() => typed.value || (tried = ''))
  }
  const leave = async () => (typed.value === tried ? undefined : enter())

  /**
   * Completes typed input and running look-ups. Returns false if one was refused, so that the user sees the message
   * first.
   */
  async function settle() {
    void leave()
    return (await Promise.all(running.values())).every(Boolean)
  }

  /** Adds goods. If a product was already there, it is replaced and its quantity starts again. */
  function addGoods(picked: Entry[]) {
    const count = record().goods?.fromStock ? 1 : 0
    const all = [...goods.value, ...picked.map(one => ({ ...one, count, isByList: true }))]
    goods.value = [...new Map(all.map(one => [productOf(one), one])).values()]
  }

  function remove(entry: Entry) {
    units.value = units.value.filter(one => one !== entry)
    goods.value = goods.value.filter(one => one !== entry)
  }

  function dropUnits() {
    opening++
    running.clear()
    looking.value = 0
    units.value = []
    typed.value = tried = ''
  }

  const total = computed(() => units.value.length + sumBy(goods.value, 'count'))
  const scanned = (code: string) => add(record().upperCaseScans ? code.toUpperCase() : code)

  return {
    ...{ units, goods, typed, looking, total },
    ...{ enter, leave, scanned, settle, addGoods, remove, dropUnits },
  }
}
