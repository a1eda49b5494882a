import { parseAst, Visitor, type Plugin } from 'vite'
import { MagicString } from 'vue/compiler-sfc'

/**
 * JavaScript forgets at each `await` on whose behalf the code runs. This puts two functions of src/shell/acting.ts
 * around every wait, so that the code after it still belongs to the page where it began.
 */
export const keepActing: Plugin = {
  name: 'keep-acting',
  enforce: 'post',
  transform: {
    filter: {
      // the rest of the app acts for no page
      id: { include: /\/src\/(pages|components|utils|shell)\//, exclude: /\.test\.ts/ },
      code: /\bawait\b/,
    },
    handler(code) {
      const result = new MagicString(code)
      new Visitor({
        AwaitExpression({ start, end }) {
          result.appendLeft(start, '$goOn(').appendLeft(start + 'await'.length, ' $keepActing(')
          result.appendRight(end, '))')
        },
      }).visit(parseAst(code))
      if (!result.hasChanged()) return undefined
      result.prepend("import { goOn as $goOn, keepActing as $keepActing } from '@/shell/acting';")
      return { code: result.toString(), map: result.generateMap({ hires: 'boundary' }) }
    },
  },
}
