import { computed, ref, shallowRef, type Ref } from 'vue'
import { codeOf, productOf, type Collected, type Collecting } from './collected'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { RequestError } from '@/signin/request'
import { sumBy } from '@/utils/decimal'
import { withoutBlanks } from '@/utils/pastedNumber'

/** A scanned code whose unit was not added. */
interface MissedCode {
  code: string
  reason: string
  /** No answer came, so it can be looked up again. */
  isUnanswered?: boolean
}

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

  /** With a scanner, the next code follows at once, so a toast alone would be missed. */
  const missed = shallowRef<MissedCode[]>([])
  const unanswered = () => missed.value.filter(({ isUnanswered }) => isUnanswered)
  const forget = (code: string) => (missed.value = missed.value.filter(one => one.code !== code))

  const refuse = (reason: string) => (toast(reason), false)
  const has = (code: string) => held().includes(code) || units.value.some(unit => codeOf(unit) === code)

  function miss(one: MissedCode) {
    // a refused code also stays in the field, to be corrected
    if (one.isUnanswered && typedCode() === one.code) typed.value = ''
    missed.value = [...missed.value, one]
    return refuse(one.reason)
  }

  async function lookUp(code: string) {
    const askedIn = opening
    const { data, msg } = await record().find(code)
    if (askedIn !== opening) return false
    if (!data) return miss({ code, reason: msg || t('vehicleOrder.unitNotFound') })
    // the reply may spell the code differently, and another look-up may have added the unit meanwhile
    if (has(codeOf(data))) return refuse(t('agentProviderOrder.vinOrSnExists'))
    units.value = [...units.value, data]
    if (typedCode() === code) typed.value = ''
    return true
  }

  async function add(code: string) {
    if (!code || running.has(code)) return
    if (has(code)) return void refuse(t('agentProviderOrder.vinOrSnExists'))
    forget(code)
    const askedIn = opening
    const lookup = lookUp(code).catch((error: unknown) => {
      if (!(error instanceof RequestError)) throw error
      error.claim()
      return askedIn === opening && miss({ code, reason: error.message, isUnanswered: !error.reply })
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
   * Completes typed input and running look-ups, and repeats those without an answer. Returns false if one fails, so that
   * the user sees the message first.
   */
  async function settle() {
    void leave()
    unanswered().forEach(({ code }) => void add(code))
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
    missed.value = []
    typed.value = tried = ''
  }

  /** Whether closing would lose units. */
  const hasUnits = () => !!(units.value.length || looking.value || unanswered().length)
  const total = computed(() => units.value.length + sumBy(goods.value, 'count'))
  const scanned = (code: string) => add(record().upperCaseScans ? code.toUpperCase() : code)

  return {
    units,
    goods,
    missed,
    typed,
    looking,
    total,
    hasUnits,
    add,
    forget,
    enter,
    leave,
    scanned,
    settle,
    addGoods,
    remove,
    dropUnits,
  }
}
