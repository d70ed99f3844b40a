import { createServer } from 'node:net'
import { build, install } from './steps.mjs'

/** A build would take the files away from under the server that runs there. */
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
await build()
await import('../dist/server/main.js')
