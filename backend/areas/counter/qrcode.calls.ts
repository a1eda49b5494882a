/*
 * Draws the QR code that leads customers to the queue of the user's store, and returns it as a PNG
 * data URL. The library is set up once when the module loads, before a request can use it.
 */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import type { previewStoreQrcode } from '@/api/aftersaleQueue'
import { fail, post } from '../../kit/calls'
import { storeOf } from './queue'

// by default, the library would load this file from the network
const wasm = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
// Copying into a new `Uint8Array` gives a buffer with exactly the bytes of the file. The buffer
// behind a Node `Buffer` can be larger and shared with other data.
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(readFileSync(wasm)).buffer } })

export default [
  post<typeof previewStoreQrcode>('/zentrik-aftersale/zentrik/workOrder/storeQrcode/previewQrcode')(
    async ({ user, query }) => {
      const { code } = storeOf(user)
      if (query.storeCode !== code) fail(500, '只能下载本门店的二维码')
      const address = `https://service.zentrik.example/queue?storeCode=${code}`
      // large enough for printing
      const { image } = await writeBarcode(address, { format: 'QRCode', scale: 24 })
      return `data:image/png;base64,${Buffer.from(await image!.arrayBuffer()).toString('base64')}`
    },
  ),
]
