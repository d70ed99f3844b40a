import { me } from '@/backend/me'

/** The region that a page was opened for, else the one of the user's organisation. */
export function regionOf(code?: string, name?: string) {
  return { id: code || me.regionCode, name: name || me.org?.region || '' }
}
