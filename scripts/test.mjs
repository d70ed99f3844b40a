/*
 * Stages run one after another, and a failed step ends the process, so that the journeys start
 * only on a finished build.
 */
import { findCaddy, findChromium, findWebKit } from './programs.mjs'
import { all, build, install } from './steps.mjs'

/** Everything that has to hold before a change lands. */
install()
process.env.CHROMIUM = findChromium()
process.env.CADDY = findCaddy()
// An undefined assigned here would become the text "undefined".
process.env.WEBKIT = findWebKit() ?? ''
await all(
  ['types', ['vue-tsc']],
  ['lint', ['eslint', '.', '--cache', '--cache-location', '.cache/eslint']],
  ['format', ['prettier', '--check', '--log-level', 'warn', '.']],
)
await all(['unit and page tests', ['vitest', 'run', '--project', 'pages'], true])
// Sets TESTED, which the journeys inherit too.
await build()
await all(['journeys', ['vitest', 'run', '--project', 'journeys'], true])
