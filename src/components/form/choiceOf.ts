import type { useDict } from '@/utils/useDict'

export type Dict = ReturnType<typeof useDict>

/** A row's choice from a dictionary. One that did not come is asked for again when the choice is opened. */
export const choiceOf = (dict: Dict, code: string) => ({
  kind: 'select' as const,
  options: dict.options(code),
  onOpen: (isOpen?: boolean) => void (isOpen && dict.lacks(code) && dict.load()),
})
