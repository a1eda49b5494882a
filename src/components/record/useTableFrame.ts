import { ref, watchPostEffect, type Ref } from 'vue'

/** Under much other content a table keeps this share of the page's height, and the page scrolls. */
const leastShare = 0.6
/** What a page leaves free under its content, in pixels. */
const pageEnd = 16

/** Watches the size of the box in which a table scrolls. `fills`: the box ends where the page does. */
export function useTableFrame(frame: Readonly<Ref<HTMLElement | null>>, fills: () => boolean) {
  const scrolls = ref(false)
  const maxHeight = ref<string>()

  watchPostEffect(onCleanup => {
    const box = frame.value
    if (!box) return
    const page = fills() ? box.closest('.scroller') : null

    function measure(box: HTMLElement) {
      if (!box.clientWidth) return // folded away, or behind another tab
      const isWide = box.scrollWidth > box.clientWidth
      scrolls.value = isWide || box.scrollHeight > box.clientHeight
      maxHeight.value = page ? `${roomIn(page, box)}px` : undefined
      if (isWide) keepWidths(box.querySelector('tr')!)
    }
    const sizes = new ResizeObserver(() => requestAnimationFrame(() => measure(box)))
    for (const one of [box, box.firstElementChild, page, page?.firstElementChild]) if (one) sizes.observe(one)
    const markShift = () => box.toggleAttribute('data-shifted', box.scrollLeft > 0)
    box.addEventListener('scroll', markShift, { passive: true })
    onCleanup(() => {
      sizes.disconnect()
      box.removeEventListener('scroll', markShift)
    })
  })

  return { scrolls, maxHeight }
}

function roomIn(page: Element, box: HTMLElement) {
  // not by the place on the screen, which moves while the page is pulled down
  const topOf = (element: HTMLElement | null): number =>
    element ? element.offsetTop + topOf(element.offsetParent as HTMLElement | null) : 0
  const above = topOf(box) - topOf(page as HTMLElement)
  return Math.floor(Math.max(page.clientHeight - above - pageEnd, page.clientHeight * leastShare))
}

/** Fixes the columns' widths. They follow the drawn rows, so they would jump whenever their longest value scrolls away. */
function keepWidths(head: HTMLTableRowElement) {
  const cells = [...head.children] as HTMLElement[]
  const widths = cells.map(cell => cell.getBoundingClientRect().width)
  cells.forEach((cell, place) => (cell.style.minWidth = `${widths[place]}px`))
}
