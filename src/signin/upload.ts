import { abnormal, RequestError } from './failure'
import { call, REQUEST_TIMEOUT, type ApiResult, type CallOptions } from './request'
import { t } from '@/locale'
import { toast } from '@/shell/message'

export interface UploadOptions extends CallOptions {
  file: Blob
  /** The name of the form field with the file. */
  name?: string
  formData?: Record<string, string>
  /** From 0 to 100. */
  onProgress?: (percent: number) => void
}

/** Sends a file as a form. Not with `fetch`, which reports no progress. */
export function upload<T = unknown>({
  file,
  name = 'file',
  formData,
  onProgress,
  ...options
}: UploadOptions) {
  const form = new FormData()
  form.append(name, file)
  for (const [key, value] of Object.entries(formData ?? {})) form.append(key, value)

  return call<ApiResult<T>>(
    options,
    (address, headers) =>
      new Promise((resolve, reject) => {
        const exchange = new XMLHttpRequest()
        const fail = (message: string) => () => reject(new RequestError(0, message))
        let timer: ReturnType<typeof setTimeout>
        // times out only if there is no progress, since a large picture may take long on a weak connection
        const wait = () => {
          clearTimeout(timer)
          timer = setTimeout(() => exchange.abort(), options.timeout || REQUEST_TIMEOUT)
        }
        exchange.open('POST', address)
        for (const [key, value] of Object.entries(headers)) exchange.setRequestHeader(key, value)
        exchange.upload.onprogress = ({ loaded, total }) => {
          wait()
          onProgress?.(Math.round((loaded / total) * 100))
        }
        exchange.onload = () => resolve({ status: exchange.status, body: exchange.responseText })
        exchange.onerror = fail(t('app.upload.noConnection'))
        exchange.onabort = fail(t('app.upload.timeout'))
        exchange.onloadend = () => clearTimeout(timer)
        exchange.send(form)
        wait()
      }),
    true,
  ).catch((error: unknown) => {
    // other calls do not report a busy server, but here the user is waiting for the upload
    if (error instanceof RequestError && error.code === 429 && error.claimed)
      toast((error.reply as ApiResult | undefined)?.msg || abnormal(429))
    throw error
  })
}
