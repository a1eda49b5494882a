import { expect, it } from 'vitest'
import { authorize, type Authorization } from './messenger'

const messenger = (answer: (state: string) => Authorization | undefined) => ({
  isInstall: () => true,
  register: () => undefined,
  login: ({ state, success, fail }: Parameters<Parameters<typeof authorize>[0]['login']>[0]) => {
    const reply = answer(state)
    if (reply) success(reply)
    else fail()
  },
})

it('takes only the answer to its own question', async () => {
  const asked = new Set<string>()
  const honest = messenger(state => (asked.add(state), { code: 'c', state }))
  expect((await authorize(honest)).code).toBe('c')
  await authorize(honest)
  expect(asked.size).toBe(2)

  await expect(authorize(messenger(() => ({ code: 'c', state: 'from elsewhere' })))).rejects.toThrow()
  await expect(authorize(messenger(() => undefined))).rejects.toThrow()
})
