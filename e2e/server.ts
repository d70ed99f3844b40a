/*
 * Starts the built server as a process of its own, reads its address from what it prints, and
 * hands that to the tests as `origin`.
 */
import { spawn } from 'node:child_process'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  interface ProvidedContext {
    origin: string
  }
}

/** Serves the built app and its sandbox on a free port for all journeys. */
export default async function (project: TestProject) {
  const server = spawn(process.execPath, ['dist/server/main.js'], {
    env: { ...process.env, PORT: '0', WORLDS: '1' },
  })
  server.stderr.pipe(process.stderr)
  const origin = await new Promise<string>((resolve, reject) => {
    server.stdout.on('data', (text: Buffer) => {
      const found = /http:\/\/localhost:\d+/.exec(String(text))
      if (found) resolve(found[0])
    })
    // Once the address is found this changes nothing, so the kill at the end raises no error.
    server.on('exit', () => reject(new Error('the server did not start')))
  })
  project.provide('origin', origin)
  return () => void server.kill()
}
