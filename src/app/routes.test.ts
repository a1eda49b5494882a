import { expect, it } from 'vitest'
import { pagesMeta } from './routes'

it('has a file for each route, and a route for each page', () => {
  const files = import.meta.glob(['../pages/**/[a-z0-9]*.vue', '!../pages/gallery/*'])
  const pages = Object.keys(files).map(file => file.replace(/^\.\.|\.vue$/g, ''))
  expect(pagesMeta.map(({ path }) => path).sort()).toEqual(pages.sort())
})
