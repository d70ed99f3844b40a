import { foreground } from '@/kit/foreground'
import { storage } from '@/kit/storage'
import { imServerApi } from './api'
import { rtcInvitationHandler } from './calls'
import { compatibleAPI, IMMethods, uuidv4 } from './compatibleIM'
import type { InvitationData } from './records'
import { handleShareFile } from './sharedFile'

/** Somebody may have called while the app was away. */
async function findCall() {
  const waiting = await imServerApi.getRtcInvitaion()
  if (waiting.invitation) await rtcInvitationHandler(waiting as InvitationData)
}

/** The user is back: so is the connection, and what happened meanwhile is looked for. */
export async function wakeUp() {
  await compatibleAPI(IMMethods.WakeUp, uuidv4())
  // He may be gone again by now.
  await compatibleAPI(IMMethods.SetAppBackgroundStatus, uuidv4(), !foreground.value)
  if (!storage.get('IMToken') || !storage.get('IMUserID')) return
  findCall().catch(console.warn)
  await handleShareFile()
}

export const background = () => compatibleAPI(IMMethods.SetAppBackgroundStatus, uuidv4(), true)
