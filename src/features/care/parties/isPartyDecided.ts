import { levelApi } from '../api'

/** Whether somebody has decided on a party of a dispute. */
export async function isPartyDecided(id: string) {
  const { code, data } = await levelApi.viewConfirmedDetail({ id })
  return code === 0 && data.flowStatus === 1
}
