/** The stored value, the Chinese and the English label. */
type Entry = [key: string, zh: string, en: string]

export const tables: Record<string, Entry[]> = {
  is_true: [
    ['1', '是', 'Yes'],
    ['0', '否', 'No'],
  ],
}
