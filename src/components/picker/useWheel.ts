import type { PickerOption } from 'vant'
import { onBeforeUnmount, useTemplateRef } from 'vue'
import { t } from '@/locale'

/**
 * For a component whose template has a wheel with `ref="wheel"`. A wheel hands over its value only once it has run
 * out: a tap beside it, on the sheet's button or a tab, stops it first.
 */
export function useWheel() {
  const wheel = useTemplateRef<{ $el: Element; confirm: () => void }>('wheel')
  function stop(event: Event) {
    if (!wheel.value?.$el.contains(event.target as Node)) wheel.value?.confirm()
  }
  addEventListener('pointerdown', stop, true)
  onBeforeUnmount(() => removeEventListener('pointerdown', stop, true))
}

/** For the wheels of a date: "8月" for "08". */
export const withUnit = (column: string, option: PickerOption) => ({
  ...option,
  text: `${Number(option.value)}${t(`yearMonthSelector.${column}`)}`,
})
