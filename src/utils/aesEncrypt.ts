import { config } from '@/config'

/** Encrypts a text for the store-operations platform: AES-128, ECB, PKCS#7, Base64. */
export async function aesEncrypt(text: string, key = config.bridgeAesKey): Promise<string> {
  // imported on demand, because this file is part of the bundle that every page loads
  const { ecb } = await import('@noble/ciphers/aes.js')
  const utf8 = new TextEncoder()
  const bytes = ecb(utf8.encode(key)).encrypt(utf8.encode(text))
  return btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''))
}
