import { me } from '@/backend/me'
import { DataDesensitization } from '@/ui/masking'
import { levelApi, type PersonQuery } from '../api'
import type { MaskedResident } from '../records'

/** The persons that a query finds, as the user may see them. */
export async function findMasked(query: PersonQuery) {
  const reply = await levelApi.queryNeedHelpResidentListByDesensitization({
    sorts: '-createdDate',
    ...query,
    roleId: me.roleId,
  })
  return { ...reply, data: { ...reply.data, content: reply.data?.data ?? [] } }
}

export const masked = (person: MaskedResident): MaskedResident =>
  person.izShow === 'YES'
    ? person
    : {
        ...person,
        name: DataDesensitization(person.name),
        mobile: DataDesensitization(person.mobile, 'mobile'),
      }
