import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import { dirname, relative, resolve } from 'node:path'
import tseslint from 'typescript-eslint'

/** What each room may call. Rooms of the same row reach one another as `neighbours` below says. */
const mayCall = {
  kit: ['kit'],
  backend: ['kit', 'backend'],
  ui: ['kit', 'backend', 'ui'],
  features: ['kit', 'backend', 'ui', 'features'],
  app: ['kit', 'backend', 'ui', 'features', 'app'],
}
/** What a feature shows to the others; pages and their parts stay inside. */
const shownToOthers = /^features\/[\w-]+(\/(index|api|records)(\.ts)?)?$/

const rooms = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    const src = resolve(import.meta.dirname, 'src')
    const here = relative(src, context.filename)
    const [room, feature] = here.split('/')
    if (here.startsWith('..') || !mayCall[room] || here.endsWith('.test.ts')) return {}

    const check = ({ source }) => {
      if (!source || !/^[.@]/.test(source.value)) return
      const named = source.value.startsWith('@/')
        ? source.value.slice(2)
        : relative(src, resolve(dirname(context.filename), source.value))
      const [called, neighbour] = named.split('/')
      if (!(called in mayCall)) return
      if (!mayCall[room].includes(called))
        context.report({ node: source, message: `src/${room} does not call src/${called}` })
      else if (
        called === 'features' &&
        (room !== 'features' || neighbour !== feature) &&
        !shownToOthers.test(named)
      )
        context.report({
          node: source,
          message: `${named} is an inside of its room: use its index, api or records`,
        })
    }
    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      ImportExpression: check,
    }
  },
}

export default tseslint.config(
  { ignores: ['dist', 'node_modules', '.cache'] },
  ...tseslint.configs.recommended,
  ...vue.configs['flat/recommended'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: tseslint.parser } },
  },
  {
    files: ['src/**'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: 'CallExpression > MemberExpression[property.name=/^to(Sorted|Reversed|Spliced)$/]',
          message: 'The oldest phones lack it: change a copy.',
        },
      ],
      'no-restricted-properties': [
        'error',
        ...[
          ['AbortSignal', 'timeout', '`timeLimit()` of @/kit/transfer'],
          ['AbortSignal', 'any', 'one AbortController'],
          ['URL', 'canParse', '`new URL` in a `try`'],
          ['crypto', 'randomUUID', '`uuid()` of @/kit/device, which needs no HTTPS'],
        ].map(([object, property, instead]) => ({
          object,
          property,
          message: `The oldest phones lack it: use ${instead}.`,
        })),
      ],
    },
  },
  {
    plugins: { house: { rules: { rooms } } },
    rules: {
      'house/rooms': 'error',
      'no-undef': 'off',
      eqeqeq: 'error',
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
      'vue/one-component-per-file': 'off',
      '@typescript-eslint/no-unused-vars': [
        'error',
        { ignoreRestSiblings: true, varsIgnorePattern: '^_', argsIgnorePattern: '^_' },
      ],
    },
  },
  prettier,
)
