import { beforeEach } from 'vitest'

/** For a file whose tests continue each other: after a failure, skips the rest, which could only fail too. */
export function endAtFirstFailure() {
  let hasFailed = false
  beforeEach(({ skip, onTestFailed }) => {
    skip(hasFailed)
    onTestFailed(() => void (hasFailed = true))
  })
}
