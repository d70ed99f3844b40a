/*
 * Checks the rooms named on the command line: linting, formatting and page tests get their folders
 * alone, while types are checked without such a limit, and matching journeys come last.
 */
import { existsSync, readdirSync } from 'node:fs'
import { findChromium } from './programs.mjs'
import { all, build, install } from './steps.mjs'

/** What `npm test` does, for the rooms that were changed: `npm run check grids tasks`. */
const rooms = process.argv.slice(2)
/**
 * A room may live in any of three places; one found in none counts as unknown.
 */
const foldersOf = (room) =>
  [`src/features/${room}`, `src/${room}`, `sandbox/${room}`].filter((folder) => existsSync(folder))
const unknown = rooms.filter((room) => !foldersOf(room).length)
if (!rooms.length || unknown.length) {
  console.error(
    unknown.length ? `There is no room ${unknown.join(', ')}` : 'Name rooms: npm run check grids tasks',
  )
  process.exit(1)
}
const folders = rooms.flatMap(foldersOf)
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
/**
 * The dot or dash ends the room's name: `grids` takes `grids-map.ts` but not `gridsmap.ts`.
 */
const journeys = readdirSync('e2e').filter((name) =>
  rooms.some((room) => name.startsWith(`${room}.`) || name.startsWith(`${room}-`)),
)
// Without a matching journey, neither browser nor build is needed.
if (journeys.length) {
  process.env.CHROMIUM = findChromium()
  await build()
  await all([
    'journeys',
    ['vitest', 'run', '--project', 'journeys', ...journeys.map((name) => `e2e/${name}`)],
  ])
}
