import { computed, reactive, ref, shallowRef } from 'vue'
import type { Box, Question, Words } from './question'
import { usePagedList } from '@/utils/usePagedList'

/** The search of a picker, and the pages that `load` returns for it. */
export function useSearch<Row>(ask: Question<Row>) {
  const placeholder = typeof ask.search === 'string' ? ask.search : undefined
  const boxes: Box[] = ask.boxes ?? [{ name: 'keyword', placeholder, scan: ask.scan }]
  const typed = reactive<Words>({ ...ask.kept })
  const on = ref(!!ask.toggle?.on)

  const filled = (): Words =>
    Object.fromEntries(boxes.map(({ name }) => [name, typed[name]?.trim()]).filter(([, text]) => text))
  /** The words of the last search, since the next pages must match the first, whatever the user has typed since. */
  const searched = shallowRef(filled())
  // rows that need no loading are filtered at every keystroke
  const words = computed(() => (ask.load ? searched.value : filled()))
  const keyword = computed(() => Object.values(words.value)[0] ?? '')

  const pages =
    ask.load &&
    usePagedList<Row>(
      async page =>
        ask.unpaged && page.current > 1
          ? []
          : ask.load!(page, keyword.value, { words: words.value, on: on.value }),
      { size: ask.size, saysEnd: ask.saysEnd ?? true },
    )

  function type(box: Box, text: string) {
    typed[box.name] = text
    if (ask.oneBoxAtATime && text) for (const { name } of boxes) if (name !== box.name) typed[name] = ''
    if (ask.kept) Object.assign(ask.kept, typed)
  }
  function start() {
    searched.value = filled()
    return pages?.reload()
  }
  function flip() {
    on.value = !on.value
    return start()
  }

  return { boxes, typed, on, words, keyword, pages, type, start, flip }
}
