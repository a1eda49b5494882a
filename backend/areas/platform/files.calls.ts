/*
 * Stores uploaded files in memory, serves them again and simulates the recognition of documents.
 * An upload is kept in `stored` under the last part of its URL, and both the download and
 * recognise() find it by that key. Guests may use the upload and the recognition too, but their
 * requests pass an additional check first.
 */
import { randomUUID } from 'node:crypto'
import { basename, extname } from 'node:path'
import type { OcrRequest, OcrResult, requestOcr } from '@/api/external'
import type { UploadResult, uploadToOss } from '@/api/resource'
import { fail, get, openTo, post } from '../../kit/calls'
import { draw } from '../../kit/pictures'

interface StoredFile {
  /**
   * The original name from the upload. recognise() chooses its result by it.
   */
  name?: string
  type: string
  content: ArrayBuffer | string
}

const stored = new Map<string, StoredFile>()

const file = ({ type, content }: StoredFile) =>
  new Response(content, {
    headers: {
      'content-type': type,
      // anybody can upload a file, so its scripts must not run on the app's own origin
      'content-security-policy': "script-src 'none'",
      'x-content-type-options': 'nosniff',
    },
  })

const documents: Record<string, OcrResult[]> = {
  'id-card-front': [{ type: 'front', name: '陈晓东', number: '330106198805120007', birth: '19880512' }],
  'id-card-back': [{ type: 'back', startDate: '20180316', endDate: '20380316' }],
  'business-license': [
    {
      companyName: '杭州晓风电动车有限公司',
      creditCode: '91330106MA2B1XTE07',
      address: '浙江省杭州市西湖区文三路388号',
      capital: '200万元人民币',
      establishDate: '20180316',
      vaildPeriod: '长期',
    },
  ],
  'bank-card': [{ bankCardNum: '6222021202300000008' }],
}

/** Simulates recognition: the result depends on the name of the uploaded file. */
function recognise({ cardType, taskItem }: OcrRequest) {
  // A URL that is not in `stored` counts as a file without a name and gets the standard result for
  // its cardType.
  const name = stored.get(basename(taskItem?.[0]?.url ?? ''))?.name ?? ''
  if (name.startsWith('blur')) return []
  // For ID cards the file name overrides the requested side: back.jpg sent as id-card-front
  // returns the back. Any other name leaves the choice to cardType.
  const side = cardType?.startsWith('id-card') && /^(front|back|longterm)/.exec(name)?.[0]
  // Spreads the sample into a new object, so that the changed date does not stay in `documents`.
  if (side === 'longterm') return [{ ...documents['id-card-back']![0], endDate: '长期' }]
  if (cardType === 'business-license' && name.startsWith('dated'))
    return [{ ...documents[cardType]![0], vaildPeriod: '2038-03-15' }]
  return documents[side ? `id-card-${side}` : cardType] ?? fail(400, '不支持的证件类型')
}

const downloads = openTo('browser', [
  get<Response>('/oss/sample/:shape/:name')(({ params }) =>
    file({ type: 'image/svg+xml', content: draw(params.shape, params.name.slice(0, -4)) }),
  ),
  get<Response>('/oss/upload/:name')(({ params }) => {
    const found = stored.get(params.name)
    return found ? file(found) : new Response('Not found', { status: 404 })
  }),
])

export async function storeFile(given: unknown) {
  if (!(given instanceof File)) fail(400, '请选择文件')
  const { name, type } = given
  const attachId = randomUUID()
  // The extension becomes part of the key and the URL, so only dots and word characters are kept:
  // "Photo.JPG" gives ".jpg".
  const extension = extname(name)
    .toLowerCase()
    .replace(/[^.\w]/g, '')
  const link = `/oss/upload/${attachId}${extension}`
  // The key must equal the last part of `link`, or neither the download nor recognise() would find
  // the file.
  stored.set(attachId + extension, { name, type, content: await given.arrayBuffer() })
  return { link, url: link, fileUrl: link, name, originalName: name, attachId } satisfies UploadResult
}

/** Accepts only photos from guests. The file is served with the type that is checked here. */
function checkGuestsFile(given: unknown) {
  // SVG is not in the list, because it is an image type that can contain scripts.
  if (!(given instanceof File) || !/^image\/(jpeg|png|gif|webp|bmp|hei[cf]|avif)$/.test(given.type))
    fail(400, '只能上传照片')
  // Exactly 10 MB, or 10,485,760 bytes, is still accepted.
  if (given.size > 10 * 1024 * 1024) fail(400, '照片不能超过10MB')
}

function checkGuestsDocument({ cardType, taskItem }: OcrRequest) {
  // The URL must be exactly the path that storeFile() returned, without a host or further folders,
  // and the file must still be stored.
  const isUploaded = (url = '') => url === `/oss/upload/${basename(url)}` && stored.has(basename(url))
  const isKnown = ['business-license', 'id-card-front', 'id-card-back'].includes(cardType)
  // Guests need at least one file, and a single unknown URL refuses the whole request. Bank cards
  // are left to signed-in users.
  if (!isKnown || !taskItem?.length || !taskItem.every(({ url }) => isUploaded(url))) fail(401, '请先登录')
}

export default [
  ...downloads,
  ...openTo('guests', [
    post<typeof uploadToOss, { file?: File }>('/vexor-resource/oss/endpoint/put-file')(
      ({ body, isGuest }) => {
        // Has to come before storeFile(), which accepts any type and size.
        if (isGuest) checkGuestsFile(body.file)
        return storeFile(body.file)
      },
    ),
    post<typeof requestOcr>('/zentrik-external/adapter/verify/ocrRequest')(({ body, isGuest }) => {
      if (isGuest) checkGuestsDocument(body)
      return recognise(body)
    }),
  ]),
]
