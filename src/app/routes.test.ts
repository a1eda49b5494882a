import { expect, it } from 'vitest'
import { setLocale, t } from '@/locale'
import { pagesMeta } from './routes'

it('has a file for each route, and a route for each page', () => {
  const files = import.meta.glob(['../pages/**/[a-z0-9]*.vue', '!../pages/gallery/*'])
  const pages = Object.keys(files).map(file => file.replace(/^\.\.|\.vue$/g, ''))
  expect(pagesMeta.map(({ path }) => path).sort()).toEqual(pages.sort())
})

it('has an English title for each page that has one', async () => {
  await setLocale('en-US')
  const untranslated = pagesMeta.map(({ title }) => t(title)).filter(text => /\p{sc=Han}|\w\.\w/u.test(text))
  expect(untranslated).toEqual([])
})
