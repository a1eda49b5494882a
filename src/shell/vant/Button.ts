import { Button as VantButton } from 'vant/es'
import { h, type FunctionalComponent } from 'vue'
import { phoneText } from '../texts'

/** Vant's button shows only a spinner while loading, so a screen reader would have nothing to read. */
export const Button: FunctionalComponent<{ loading?: boolean }> = ({ loading }, { attrs, slots }) =>
  h(VantButton, { ...(loading && { 'aria-label': phoneText('wait') }), ...attrs, loading }, slots)
Button.props = { loading: Boolean }
Button.inheritAttrs = false
