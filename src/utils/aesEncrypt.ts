import { config } from '@/app/config'

/** As the store-operations platform reads it: AES-128 in ECB mode with PKCS#7 padding, written as Base64. */
export async function aesEncrypt(text: string, key = config.bridgeAesKey): Promise<string> {
  // fetched only now: this file travels with the pieces that every page loads
  const { ecb } = await import('@noble/ciphers/aes.js')
  const utf8 = new TextEncoder()
  const bytes = ecb(utf8.encode(key)).encrypt(utf8.encode(text))
  return btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''))
}
