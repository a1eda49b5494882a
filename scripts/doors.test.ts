// @vitest-environment node
import { ESLint } from 'eslint'
import { expect, test } from 'vitest'

const linter = new ESLint()
async function complaints(filePath: string, code: string) {
  const [{ messages }] = await linter.lintText(code, { filePath })
  return messages.map(({ message }) => message).join()
}

test.each([
  ['pages/todo/a.ts', "import '@/pages/login/LoginField.vue'", 'private to src/pages/login'],
  ['pages/todo/a.ts', "import('../login/LoginField.vue')", 'private to src/pages/login'],
  ['pages/mine/a.ts', "import './avatar/cropBox'", 'private to src/pages/mine/avatar'],
  ['utils/a.ts', "import '../components/page/AppPage.vue'", 'stays within src/utils'],
  ['utils/a.ts', "import '../../tests/inComponent'", 'stays within src/utils'],
  ['utils/a.ts', "export * from '@/components/list/filter'", 'must not look into src/components'],
  ['pages/todo/a.ts', "import '@/app/routes'", 'must not look into src/app'],
  ['api/a.ts', "import '../../backend/app'", 'only through src/api'],
  ['components/list/a.ts', "import '@/components/ordering/refusal'", 'must not know the area'],
  ['components/list/a.ts', "import '../ordering/refusal'", 'must not know the area'],
])('src/%s may not %s', { timeout: 60_000 }, async (file, code, reason) => {
  expect(await complaints(`src/${file}`, code)).toContain(reason)
})

test.each([
  ['pages/mine/policy/user-agreement/a.ts', "import '../PolicyPage.vue'"],
  ['pages/todo/a.ts', "import './rows/Row.vue'"],
  ['components/ordering/a.ts', "import '@/components/stock/useSerials'"],
  ['shell/a.ts', "import '@/config'"],
])('src/%s may %s', async (file, code) => {
  expect(await complaints(`src/${file}`, code)).toBe('')
})
