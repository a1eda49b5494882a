import type { Latest } from '@/utils/useLatest'

/** A number in a statistic. */
export interface Figure {
  label: string
  money: boolean
  call: Latest<unknown, never[]>
  /** Undefined until it has loaded. */
  read(): number | undefined
}

/** A number missing in the reply counts as 0. */
export const figure = <Data, Args extends unknown[]>(
  label: string,
  call: Latest<Data, Args>,
  value: (data: NonNullable<Data>) => unknown,
  money = false,
): Figure => ({
  label,
  money,
  call: call as unknown as Figure['call'],
  read: () =>
    call.data === undefined ? undefined : Number(value(call.data ?? ({} as NonNullable<Data>))) || 0,
})
