/** The time from a tap until `selector` is drawn, without the time of the calls. */
export const timeToShow = (tapped, selector) =>
  tapped.evaluate(async (element, selector) => {
    performance.clearResourceTimings()
    const start = performance.now()
    element.click()
    while (!document.querySelector(selector)) await new Promise(resolve => requestAnimationFrame(resolve))
    await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
    const end = performance.now()
    const calls = performance
      .getEntriesByType('resource')
      .filter(({ name, startTime }) => name.includes('/zentrik-') && startTime >= start)
      .sort((a, b) => a.startTime - b.startTime)
    let [waited, until] = [0, start]
    for (const { startTime, responseEnd } of calls) {
      waited += Math.max(0, Math.min(responseEnd, end) - Math.max(startTime, until))
      until = Math.max(until, responseEnd)
    }
    return end - start - waited
  }, selector)
