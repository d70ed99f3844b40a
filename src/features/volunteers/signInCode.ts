import { settings } from '@/backend/settings'

const TYPE = 'volunteerActivity'

/** The text of the code by which volunteers sign in where an activity takes place. */
export const signInCode = (id: string) =>
  `${settings.volunteerPages}/scanResult/?keyId=${encodeURIComponent(id)}&type=${TYPE}`

/** The activity that a scanned code names; other codes name none. */
export function activityOf(text: string) {
  const query = new URLSearchParams(/\?([^#]*)/.exec(text.trim())?.[1])
  return query.get('type') === TYPE ? query.get('keyId') : undefined
}
