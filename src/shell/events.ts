import { getCurrentScope, onScopeDispose } from 'vue'

type Listener = (data?: unknown) => void
const listeners = new Map<string, Set<Listener>>()

/** Calls the listeners of all pages, covered ones too. */
export function emitEvent(name: string, data?: unknown) {
  ;[...(listeners.get(name) ?? [])].forEach(listener => listener(data))
}

/** Listens until the component is unmounted, or until the returned function is called. */
export function onEvent<T = unknown>(name: string, listener: (data: T) => void): () => void {
  const set = listeners.get(name) ?? new Set()
  listeners.set(name, set.add(listener as Listener))
  const off = () => void set.delete(listener as Listener)
  if (getCurrentScope()) onScopeDispose(off)
  return off
}
