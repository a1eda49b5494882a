import { ref, watchPostEffect, type Ref } from 'vue'

/**
 * If at least this share of the page's height is left for the table, it fits below the other content and the page does
 * not scroll.
 */
const ample = 0.75

/**
 * Sizes the box in which a table scrolls. `fills`: the table is the last thing on its page and takes the rest of the
 * height. If little is left, it is as high as the page: the first swipe moves it to the top, and the next ones scroll
 * its rows.
 */
export function useTableFrame(frame: Readonly<Ref<HTMLElement | null>>, fills: () => boolean) {
  const scrolls = ref(false)
  const maxHeight = ref<string>()

  watchPostEffect(onCleanup => {
    const box = frame.value
    if (!box) return
    const page = fills() ? box.closest('.scroller') : null

    function measure(box: HTMLElement) {
      if (!box.clientWidth) return // folded, or behind another tab
      const isWide = box.scrollWidth > box.clientWidth
      scrolls.value = isWide || box.scrollHeight > box.clientHeight
      maxHeight.value = page ? `${heightIn(page, box)}px` : undefined
      if (isWide) keepWidths(box.querySelector('tr')!)
      markPlace()
    }
    const sizes = new ResizeObserver(() => requestAnimationFrame(() => measure(box)))
    for (const one of [box, box.firstElementChild, page, page?.firstElementChild]) if (one) sizes.observe(one)
    const markShift = () => box.toggleAttribute('data-shifted', box.scrollLeft > 0)
    function markPlace() {
      if (!page) return
      const left = page.scrollHeight - page.clientHeight - page.scrollTop
      box!.toggleAttribute('data-below', left > 1 && !box!.scrollTop)
    }
    box.addEventListener('scroll', markShift, { passive: true })
    page?.addEventListener('scroll', markPlace, { passive: true })
    onCleanup(() => {
      sizes.disconnect()
      box.removeEventListener('scroll', markShift)
      page?.removeEventListener('scroll', markPlace)
    })
  })

  return { scrolls, maxHeight }
}

function heightIn(page: Element, box: HTMLElement) {
  // `offsetTop`, since the position on the screen changes while the page is pulled down
  const topOf = (element: HTMLElement | null): number =>
    element ? element.offsetTop + topOf(element.offsetParent as HTMLElement | null) : 0
  const whole = page.clientHeight
  const left = Math.floor(whole - topOf(box) + topOf(page as HTMLElement))
  return left < whole * ample ? whole : left
}

/** Fixes the widths of the columns. They depend on the drawn rows, so columns would jump while the user scrolls. */
function keepWidths(head: HTMLTableRowElement) {
  const cells = [...head.children] as HTMLElement[]
  const widths = cells.map(cell => cell.getBoundingClientRect().width)
  cells.forEach((cell, place) => (cell.style.minWidth = `${widths[place]}px`))
}
