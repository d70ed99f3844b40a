import { me } from '@/backend/me'
import { formatIdCard, formatMobile, formatName } from '@/ui/masking'
import type { GridResident } from './records'

/** Only the prefecture sees the personal data of grid members and residents in full, whatever the role. */
export function maskedByLevel<Person extends GridResident>(person: Person): Person {
  if (me.level === 'prefecture') return person
  return {
    ...person,
    name: formatName(person.name),
    idcard: formatIdCard(person.idcard),
    mobile: formatMobile(person.mobile),
  }
}
