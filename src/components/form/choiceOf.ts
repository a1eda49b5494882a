import type { useDict } from '@/utils/useDict'

export type Dict = ReturnType<typeof useDict>

/** A select field for a dictionary. */
export const choiceOf = (dict: Dict, code: string) => ({
  kind: 'select' as const,
  options: dict.options(code),
})
