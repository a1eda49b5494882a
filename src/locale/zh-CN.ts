/** All texts of the language in one file: a weak connection takes longer to ask than to answer. */
export const texts = import.meta.glob<Record<string, string>>('./zh-CN/*.json', {
  import: 'default',
  eager: true,
})
