import type { PickerOption } from 'vant'
import { onBeforeUnmount, useTemplateRef } from 'vue'
import { t } from '@/locale'

/**
 * For a component that has a wheel with `ref="wheel"`. A wheel updates its model only after it has stopped turning, so
 * a tap on anything else, such as the confirm button, stops it first.
 */
export function useWheel() {
  const wheel = useTemplateRef<{ $el: Element; confirm: () => void }>('wheel')
  function stop(event: Event) {
    if (!wheel.value?.$el.contains(event.target as Node)) wheel.value?.confirm()
  }
  addEventListener('pointerdown', stop, true)
  onBeforeUnmount(() => removeEventListener('pointerdown', stop, true))
}

/** For the wheels of a date: shows "08" as "8月". */
export const withUnit = (column: string, option: PickerOption) => ({
  ...option,
  text: `${Number(option.value)}${t(`yearMonthSelector.${column}`)}`,
})
