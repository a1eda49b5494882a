/** What the first pages say, for those who read English: the same namespaces as in index.ts. */
export const texts = import.meta.glob<Record<string, string>>(
  './en-US/{app,common,login,index,locale,tabbar,home,todo,notice,mine}.json',
  { import: 'default', eager: true },
)
