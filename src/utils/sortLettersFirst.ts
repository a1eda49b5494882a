const beginsWithLetter = (text: string) => /^[a-z]/i.test(text)

/** Sorts names in Latin letters first, then the others in the order of a Chinese dictionary. */
export const sortLettersFirst = <Item>(
  items: readonly Item[] | null | undefined,
  textOf: (item: Item) => string | null | undefined,
) =>
  [...(items ?? [])].sort((one, other) => {
    const [a, b] = [one, other].map(item => (textOf(item) ?? '').toLowerCase()) as [string, string]
    return Number(beginsWithLetter(b)) - Number(beginsWithLetter(a)) || a.localeCompare(b, 'zh-CN')
  })
