import { dictionary } from '@/backend/dictionaries'
import { openPage } from '@/kit/pages'

/** The disputes behind a figure. */
export const openDisputes = (conditions: Record<string, string>) =>
  openPage('/disputesResolvePlatform/disputesQueryList/disputesQueryList', conditions)

/** Rankings name a type as the dictionary does. */
export async function openDisputeType(typeName: string) {
  const typeId = (await dictionary('mediate_type'))?.find(({ text }) => text === typeName)?.innerId
  if (typeId) openDisputes({ typeId, typeName })
}
