import { defineComponent } from 'vue'
import { toast } from '@/shell/message'

/** The app's toast, for screens that reach it by a ref. */
export default defineComponent({
  setup(_props, { expose }) {
    expose({
      show(status: string, message: string) {
        toast(message, { kind: status === 'success' || status === 'fail' ? status : 'text' })
      },
    })
    return () => null
  },
})
