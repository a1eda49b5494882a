import { loadEnv } from 'vite'

const env = loadEnv(process.env.NODE_ENV ?? 'development', process.cwd(), 'VITE_')

/** The credentials that the app sends with every call. They come from the same settings as in the app's build. */
export const client = `${env.VITE_CLIENT_ID}:${env.VITE_CLIENT_SECRET}`

/** The key that the app shares with the store-operations platform. */
export const bridgeAesKey = env.VITE_BRIDGE_AES_KEY!
