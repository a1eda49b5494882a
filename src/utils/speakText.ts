import { t } from '@/locale'
import { Cancelled } from '@/shell/message'
import { speak } from '@/shell/speech'

interface SpeakOptions {
  content?: string
  language?: string
  /** From 0 to 1; 0.5 is the normal pitch and speed. */
  pitch?: number
  speechRate?: number
  finish?: () => void
  fail?: (reason: { code: number; msg: string }) => void
}

/**
 * Speaks a text and calls `finish` or `fail`. If the user stops it, neither is called. No screen uses this; new ones
 * use `speak`.
 */
export function speakText({ content, language, pitch = 0.5, speechRate = 0.5, finish, fail }: SpeakOptions) {
  if (!content) return fail?.({ code: -1, msg: t('common.contentIsEmpty') })
  speak(content, { lang: language, pitch: pitch * 2, rate: speechRate * 2 }).then(finish, error => {
    if (!(error instanceof Cancelled))
      fail?.({ code: -2, msg: error.message || t('common.startSpeechFailed') })
  })
}
