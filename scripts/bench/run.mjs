// Measures the speed of the app. Each function that a file in areas/ exports is a measurement. Arguments limit the run
// to these areas or measurements.
import { readdirSync } from 'node:fs'
import { basename } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { close, closePhones } from './phone.mjs'

const wanted = process.argv.slice(2)
const chosen = []
for (const file of readdirSync(new URL('areas', import.meta.url))) {
  const area = basename(file, '.mjs')
  for (const [name, measure] of Object.entries(await import(`./areas/${file}`)))
    if (!wanted.length || wanted.includes(area) || wanted.includes(name)) chosen.push(measure)
}
if (!chosen.length) console.error(`No area or measurement is called ${wanted.join(' or ')}.`)
/** A measurement waits for ever if the page no longer shows what it looks for. */
const tooLate = () =>
  setTimeout(600_000).then(() => {
    throw new Error('It has taken more than 10 minutes')
  })

let failed = !chosen.length
for (const measure of chosen) {
  // continues with the other measurements after a failure
  await Promise.race([measure(), tooLate()]).catch(error => {
    failed = true
    console.error(`${measure.name} failed:`, error)
  })
  await closePhones()
}
await close()
process.exit(failed ? 1 : 0)
