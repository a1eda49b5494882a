import ts from 'typescript-eslint'
import vue from 'eslint-plugin-vue'
import prettier from 'eslint-config-prettier'

// The rooms of the house and what each may look into: the doors open one way.
const rooms = ['locale', 'shell', 'signin', 'api', 'utils', 'components', 'pages']
const closed = {
  locale: rooms.slice(1),
  shell: rooms.slice(2),
  signin: rooms.slice(3),
  api: rooms.slice(4),
  utils: rooms.slice(5),
  components: rooms.slice(6),
  pages: [],
}

const doors = rooms.map(room => ({
  files: [`src/${room}/**/*.{ts,vue}`],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          {
            // the configuration record may be read by everybody
            regex: '^@/app/(?!config$)',
            message: 'src/app ties the rooms together and is imported by nobody.',
          },
          ...closed[room].map(other => ({
            regex: `^@/${other}/`,
            message: `src/${room} must not look into src/${other}.`,
          })),
          { regex: '(^|/)backend/', message: 'The app knows the backend only through src/api.' },
        ],
      },
    ],
  },
}))

export default ts.config(
  { ignores: ['dist', 'node_modules', 'public'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/recommended'],
  prettier,
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
  },
  {
    rules: {
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/component-name-in-template-casing': [
        'error',
        'PascalCase',
        { registeredComponentsOnly: true, ignores: ['/^van-/'] },
      ],
      'vue/block-order': ['error', { order: ['script', 'template', 'style'] }],
      'vue/no-v-html': 'error',
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      eqeqeq: ['error', 'smart'],
    },
  },
  ...doors,
)
