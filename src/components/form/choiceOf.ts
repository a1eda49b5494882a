import type { useDict } from '@/utils/useDict'

export type Dict = ReturnType<typeof useDict>

/** A select field for a dictionary. If the dictionary failed to load, opening the field loads it again. */
export const choiceOf = (dict: Dict, code: string) => ({
  kind: 'select' as const,
  options: dict.options(code),
  onOpen: (isOpen?: boolean) => void (isOpen && dict.lacks(code) && dict.load()),
})
