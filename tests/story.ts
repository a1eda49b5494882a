import { beforeEach } from 'vitest'

/** For a file whose journeys each go on from the one before: after a failure the others could only wait and fail. */
export function endAtFirstFailure() {
  let hasFailed = false
  beforeEach(({ skip, onTestFailed }) => {
    skip(hasFailed)
    onTestFailed(() => void (hasFailed = true))
  })
}
