import { storage } from '@/kit/storage'

/** The region that a page was opened for, else the one of the user's organisation. */
export function regionOf(code?: string, name?: string) {
  const org = storage.get('orgJCZL')
  return { id: code || org?.regionCode || '', name: name || org?.region || '' }
}
