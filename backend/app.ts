/*
 * Serves the handlers of each `.calls.ts` module under `areas`, loaded eagerly.
 */
import { serve } from './kit/serve'

export default serve(import.meta.glob('./areas/**/*.calls.ts', { eager: true }))
