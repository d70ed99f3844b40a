import { build, install } from './steps.mjs'

install()
await build()
await import('../dist/server/main.js')
