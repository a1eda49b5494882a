import { ref, watchPostEffect, type Ref } from 'vue'

/** A table that has this share of its page's height fits below what stands above it, and the page need not scroll. */
const ample = 0.75
/** What a page leaves free under its content, in pixels. */
const pageEnd = 16

/**
 * Watches the size of the box in which a table scrolls. `fills`: the table is the last thing on its page, and takes
 * the height that is left. Under much other content it is as high as the page: the first swipe brings it to the top, and
 * the next ones move its rows.
 */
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
  // not by the place on the screen, which moves while the page is pulled down
  const topOf = (element: HTMLElement | null): number =>
    element ? element.offsetTop + topOf(element.offsetParent as HTMLElement | null) : 0
  const whole = page.clientHeight - pageEnd
  const left = Math.floor(whole - topOf(box) + topOf(page as HTMLElement))
  return left < page.clientHeight * ample ? whole : left
}

/** Fixes the columns' widths. They follow the drawn rows, so they would jump whenever their longest value scrolls away. */
function keepWidths(head: HTMLTableRowElement) {
  const cells = [...head.children] as HTMLElement[]
  const widths = cells.map(cell => cell.getBoundingClientRect().width)
  cells.forEach((cell, place) => (cell.style.minWidth = `${widths[place]}px`))
}
