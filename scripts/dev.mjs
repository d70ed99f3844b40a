/*
 * Vite is imported dynamically because a static import would load before install().
 */
import { install } from './steps.mjs'

install()
const { createServer } = await import('vite')
const server = await createServer({ server: { port: Number(process.env.PORT ?? 5173), host: true } })
await server.listen()
server.printUrls()
