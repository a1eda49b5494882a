/** All texts of the language in one file: on a weak connection, many requests cost more than one large one. */
export const texts = import.meta.glob<Record<string, string>>('./zh-CN/*.json', {
  import: 'default',
  eager: true,
})
