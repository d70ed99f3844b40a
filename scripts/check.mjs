import { existsSync, readdirSync } from 'node:fs'
import { findChromium } from './programs.mjs'
import { all, build, install } from './steps.mjs'

/** What `npm test` does, for one room: `npm run check grids`. */
const room = process.argv[2]
const folders = [`src/features/${room}`, `src/${room}`, `sandbox/${room}`].filter((folder) =>
  existsSync(folder),
)
if (!room || !folders.length) {
  console.error('Name a room: npm run check grids')
  process.exit(1)
}
install()
await all(
  ['types', ['vue-tsc']],
  ['lint', ['eslint', ...folders]],
  ['format', ['prettier', '--check', '--log-level', 'warn', ...folders]],
  [
    'unit and page tests',
    ['vitest', 'run', '--project', 'pages', '--passWithNoTests', ...folders.map((folder) => `${folder}/`)],
  ],
)
const journeys = readdirSync('e2e').filter((name) =>
  [`${room}.`, `${room}-`].some((start) => name.startsWith(start)),
)
if (journeys.length) {
  process.env.CHROMIUM = findChromium()
  await build()
  await all([
    'journeys',
    ['vitest', 'run', '--project', 'journeys', ...journeys.map((name) => `e2e/${name}`)],
  ])
}
