import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'
import { isAppBuild } from './appFiles.ts'

/** Tells of mistakes in `.env.local` before they are in service: whoever builds a release doesn't open the app each time. */
export const checkSettings = (): Plugin => ({
  name: 'check-settings',
  apply: isAppBuild,
  configResolved({ env, logger }) {
    const settings = readFileSync('src/backend/settings.ts', 'utf8')
    // A former release may not know those of a newer one.
    for (const name of Object.keys(env).filter((name) => name.startsWith('VITE_')))
      if (!settings.includes(`env.${name} `)) logger.warn(`${name} is no setting of src/backend/settings.ts`)
    try {
      JSON.parse((env.VITE_ICE_SERVERS as string | undefined) ?? '[]')
    } catch (cause) {
      // With it the app would start on no phone.
      const message =
        'VITE_ICE_SERVERS is not JSON. In an env file it stands in single quotes, or ends at a #'
      throw new Error(message, { cause })
    }
  },
})
