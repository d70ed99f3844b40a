/*
 * Sets up the linting of the project and adds two rules of its own. `rooms` holds imports to the
 * layers under `src` and finds features that need one another in a circle; for that the imports of
 * all features are read from disk once, when the configuration loads. `parts` looks within one
 * file for a form that stores something after it has already waited for something else. The
 * exported list at the end joins both with the presets and with bans on certain syntax and browser
 * functions.
 */
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative, resolve } from 'node:path'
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

const src = resolve(import.meta.dirname, 'src')
/** What an import names, from `src` on; nothing for packages. */
const named = (source, file) =>
  source.startsWith('@/')
    ? source.slice(2)
    : source.startsWith('.') && relative(src, resolve(dirname(file), source)).replaceAll('\\', '/')

/** Operations and records call nobody, so they close no circle. */
const isLeaf = (path) => /\/(api|records)(\.ts)?$/.test(path)
/** Which features call which, apart from types: two that need one another are one, or want something below both. */
const calls = new Map()
for (const name of readdirSync(join(src, 'features'), { recursive: true })) {
  // Passes over folders, other kinds of files and tests: `api.ts` counts, `api.test.ts` doesn't,
  // so what a test imports closes no circle.
  if (!/(?<!\.test)\.(ts|vue)$/.test(name)) continue
  const file = join(src, 'features', name)
  const [feature] = name.split(/[\\/]/)
  const called = calls.get(feature) ?? new Set()
  calls.set(feature, called)
  // Finds static imports and re-exports at the start of a line, and `import('…')` anywhere. The
  // first group holds the path of the former, the second that of the latter, so one of them is
  // always undefined.
  for (const [, from, late] of readFileSync(file, 'utf8').matchAll(
    /^(?:import (?!type )|export )[^;]*? from '([^']+)'|import\('([^']+)'\)/gm,
  )) {
    // For packages `named` gives false, which becomes an empty path and so no room.
    const path = named(from ?? late, file) || ''
    const [room, other] = path.split('/')
    // For example `@/features/tasks/index` in a file of `news` notes that news calls tasks, while
    // `@/features/tasks/api` notes nothing.
    if (room === 'features' && other !== feature && !isLeaf(path)) called.add(other)
  }
}
/**
 * Searches the calls in depth. `seen` is one set for the whole search, as `add` returns the set
 * itself; without it a circle that doesn't include `to` would be walked forever.
 */
const leadsTo = (from, to, seen = new Set()) =>
  from === to ||
  [...(calls.get(from) ?? [])].some((next) => !seen.has(next) && leadsTo(next, to, seen.add(next)))

const rooms = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    const here = relative(src, context.filename)
    const [room, feature] = here.split('/')
    // Files outside `src`, files that lie in none of the rooms, and tests may import what they
    // like.
    if (here.startsWith('..') || !mayCall[room] || here.endsWith('.test.ts')) return {}

    const check = ({ source, importKind }) => {
      // An `export` without `from` has no source and ends two lines below, as packages do.
      const path = source && named(source.value, context.filename)
      const [called, neighbour] = (path || '').split('/')
      if (!(called in mayCall)) return
      const report = (message) => context.report({ node: source, message })
      const isNeighbour = called === 'features' && neighbour !== feature
      // Only the first breach is reported. An import of types alone is excused from the circle,
      // but not from the order of the rooms nor from the inside of a feature. If a calls b and b
      // reaches a by way of c, the import in a is reported.
      if (!mayCall[room].includes(called)) report(`src/${room} does not call src/${called}`)
      else if (isNeighbour && !shownToOthers.test(path))
        report(`${path} is an inside of its room: use its index, api or records`)
      else if (isNeighbour && !isLeaf(path) && importKind !== 'type' && leadsTo(neighbour, feature))
        report(`${feature} and ${neighbour} need one another, which is a circle`)
    }
    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      ImportExpression: check,
    }
  },
}

/** What an expression may come to, through `await` and both sides of a choice. */
const outcomesOf = (node) =>
  node?.type === 'AwaitExpression'
    ? outcomesOf(node.argument)
    : node?.type === 'ConditionalExpression'
      ? [node.consequent, node.alternate].flatMap(outcomesOf)
      : node?.type === 'LogicalExpression'
        ? [node.left, node.right].flatMap(outcomesOf)
        : [node]

/** What a form's `send` stores after a wait has to be a part of it: a second try would store it twice otherwise. */
const parts = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    // Local names of what is imported from a path that ends in `/api`. A call on one of them,
    // `name.something()`, counts as storing.
    const operations = new Set()
    // A stack with one entry for each function that is being walked, so a wait or a return belongs
    // to the innermost one.
    const functions = []
    /** What a form sends by, also in the manner of `send: store`. */
    const senders = new Set(['send'])
    // Kept until the file ends, since `send: store` may stand below the function `store`.
    const late = []
    const enter = () => functions.push({ waits: [], returned: [] })
    function leave(node) {
      const { waits, returned } = functions.pop()
      // The name comes from the function itself, from the property it is the value of, or from the
      // variable it is assigned to. One without a name can't be recognised as a sender and is
      // passed over.
      const { name } = node.id ?? node.parent.key ?? node.parent.id ?? {}
      if (!name || !waits.length) return
      const { variables } = context.sourceCode.getScope(node.body)
      // Follows a returned variable one step back to what it was declared with, so `const saved =
      // await api.add(x); return saved` is judged like `return api.add(x)`.
      const reply = (found) => {
        const known = found?.type === 'Identifier' && variables.find(({ name }) => name === found.name)
        return known ? outcomesOf(known.defs[0].node.init) : found
      }
      // `node.body` is there for arrow functions that return without braces; the set keeps a call
      // that is reached in two ways from being reported twice.
      for (const call of new Set([node.body, ...returned].flatMap(outcomesOf).flatMap(reply)))
        if (
          operations.has(call?.callee?.object?.name) &&
          waits.some(({ argument }) => argument !== call && argument.range[1] < call.range[1])
        )
          late.push({ name, call })
    }
    return {
      ImportSpecifier: ({ local, parent }) =>
        /\/api$/.test(parent.source.value) && operations.add(local.name),
      // At the top level of a module no function is open, hence the `?.`.
      AwaitExpression: (node) => functions.at(-1)?.waits.push(node),
      ReturnStatement: ({ argument }) => functions.at(-1)?.returned.push(argument),
      ':function': enter,
      ':function:exit': leave,
      'Property[key.name="send"] > Identifier.value': ({ name }) => senders.add(name),
      'Program:exit'() {
        for (const { name, call } of late)
          if (senders.has(name))
            context.report({
              node: call,
              message: 'It goes out after a wait: `part(() => …)`, see useSubmit',
            })
      },
    }
  },
}

/** It saves lines and switches off the compiler's check of names. */
const spreadLiteral = {
  selector: 'ObjectExpression > SpreadElement > ObjectExpression',
  message: 'Write the properties themselves.',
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
    rules: {
      'no-restricted-syntax': ['error', spreadLiteral],
      'vue/no-restricted-syntax': ['error', spreadLiteral],
    },
  },
  {
    files: ['src/**'],
    rules: {
      'no-restricted-syntax': [
        'error',
        spreadLiteral,
        {
          selector: 'CallExpression > MemberExpression[property.name=/^to(Sorted|Reversed|Spliced)$/]',
          message: 'The oldest phones lack it: change a copy.',
        },
        {
          selector: 'CallExpression > MemberExpression[property.name="toISOString"]',
          message:
            "It tells Greenwich's day, until 8 in the morning yesterday: `dayjs(…).format('YYYY-MM-DD')`.",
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
    plugins: { house: { rules: { parts, rooms } } },
    rules: {
      'house/parts': 'error',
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
