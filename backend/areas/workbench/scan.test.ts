/*
 * Scans one box before and after the provider signs for it, and then as a user whom it does not
 * concern. The order matters, because signing changes the backend's state.
 */
import { expect, it } from 'vitest'
import { signIn } from '../../testing'

const [provider, newcomer] = [await signIn('provider'), await signIn('newcomer')]
const box = 'XT200180241'
const scan = async (user = provider) => {
  const reply = await user.post<{ message: string } | null>(
    '/zentrik-external/scanCode/getScanCodeVoResult',
    {
      params: box,
    },
  )
  // A refused call has null as its data, so its message is read instead.
  return reply.data?.message ?? reply.msg
}

it('tells what is in a box and whether it was signed for, to those whom it concerns', async () => {
  expect(await scan()).toMatch(/^内有.+\d件，待签收$/)
  await provider.post(`/zentrik-aftersale/order/signBox?boxNo=${box}`)
  expect(await scan()).toMatch(/^内有.+\d件，已签收$/)
  expect(await scan(newcomer)).toContain('无权查看')
})
