import { createServer } from 'node:net'
import { build, install } from './steps.mjs'

/** Whoever named a taken port learns it before the build, not after. */
const port = Number(process.env.PORT)
if (port)
  await new Promise((resolve) => {
    const probe = createServer()
    probe.once('error', () => {
      console.error(`Port ${port} is taken. Choose another: PORT=${port + 1} npm start`)
      process.exit(1)
    })
    probe.listen(port, () => probe.close(resolve))
  })

install()
await build(false)
await import('../dist/server/main.js')
