import { shallowRef } from 'vue'

/** The distance in pixels from which a sideways movement is a swipe. */
const reach = 30

/** The row of a table that the user has swiped to the left. A wide table first scrolls to its last column. */
export function useRowSwipe<Row>(frame: () => HTMLElement | null) {
  const swiped = shallowRef<Row>()
  let from: Touch | undefined

  const listenersOf = (row: Row) => ({
    touchstartPassive({ touches }: TouchEvent) {
      const { scrollLeft, clientWidth, scrollWidth } = frame()!
      from = scrollLeft + clientWidth >= scrollWidth - 1 ? touches[0] : undefined
      if (swiped.value !== row) swiped.value = undefined
    },
    touchmovePassive({ touches }: TouchEvent) {
      if (!from) return
      const [left, up] = [from.clientX - touches[0]!.clientX, from.clientY - touches[0]!.clientY]
      if (Math.abs(left) > Math.max(reach, Math.abs(up))) swiped.value = left > 0 ? row : undefined
    },
  })
  return { swiped, listenersOf }
}
