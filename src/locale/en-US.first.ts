/** The English texts of the first pages. The same namespaces as `firstTexts` in index.ts. */
export const texts = import.meta.glob<Record<string, string>>(
  './en-US/{app,common,login,index,locale,tabbar,home,todo,notice,mine}.json',
  { import: 'default', eager: true },
)
