import type { CopyTexts } from '@/shell/clipboard'

export const orderNoCopied: CopyTexts = {
  done: 'sparePartsOrder.messages.copySuccess',
  failed: 'sparePartsOrder.messages.copyFail',
}
