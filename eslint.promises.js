// Finds forgotten awaits. Separate from the other rules, because it needs the types of the whole app and has no cache.
import ts from 'typescript-eslint'
import vue from 'eslint-plugin-vue'

export default ts.config(
  { ignores: ['dist', 'public', '**/*.{js,mjs}'] },
  ts.configs.base,
  ...vue.configs['flat/base'],
  {
    files: ['**/*.{ts,vue}'],
    linterOptions: { reportUnusedDisableDirectives: 'off' },
    languageOptions: {
      parserOptions: { parser: ts.parser, projectService: true, extraFileExtensions: ['.vue'] },
    },
    rules: {
      '@typescript-eslint/no-floating-promises': 'error',
      // `if (!form.validate())` is never true
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
    },
  },
)
