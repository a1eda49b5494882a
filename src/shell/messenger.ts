/** The enterprise messenger on the phone. Only the phone's app shell can reach it, not a browser. */
interface Messenger {
  isInstall(): boolean
  register(options: { scheme: string; corpId: string; agentId: string; success(): void; fail(): void }): void
  login(options: { scope: string; state: string; success(reply: Authorization): void; fail(): void }): void
}

export interface Authorization {
  code: string
  state: string
}

declare global {
  interface AppShell {
    messenger?: Messenger
  }
  interface Window {
    zentrikShell?: AppShell
  }
}

export const getWeComSdk = (): Messenger | undefined => window.zentrikShell?.messenger

/** Signs the user in through the messenger. An answer with another `state` was not requested by us and is refused. */
export function authorize(messenger: Messenger): Promise<Authorization> {
  const state = Array.from(crypto.getRandomValues(new Uint32Array(4)), part => part.toString(36)).join('')
  return new Promise((resolve, reject) => {
    const fail = () => reject(new Error('not authorized'))
    messenger.login({
      scope: 'snsapi_privateinfo',
      state,
      success: reply => (reply.state === state ? resolve(reply) : fail()),
      fail,
    })
  })
}
