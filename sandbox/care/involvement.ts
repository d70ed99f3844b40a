import { cases } from '../cases/records'
import { detailsOf, disputes, parties } from '../disputes/records'
import { events } from '../events/records'
import { residents } from '../prefecture/residents'
import { newest } from '../machinery/newest'
import type { World } from '../machinery/world'
import { proposedParties } from './parties'

/** What somebody with this identity number was a party of. */
export function involvedIn(world: World, idCard: string) {
  const isHe = ({ certificateCode }: { certificateCode: string }) => certificateCode === idCard
  // Most disputes tell their parties only when they are asked, but their names tell who they are.
  const { name } = residents(world).get(idCard) ?? [...parties(world).values()].find(isHe) ?? {}
  const quarrels = disputes(world).filter(
    (dispute) =>
      name && dispute.name.includes(name) && detailsOf(world, dispute).applicantPartiesList.some(isHe),
  )
  // Whoever is proposed for the ledger has come from a dispute of his township.
  const proposed = proposedParties(world).find((party) => party.idCard === idCard)
  const town = proposed?.regionCode.slice(0, 9) ?? ''
  return {
    eventReports: newest(
      events(world).filter(({ partiesList }) => partiesList.some(isHe)),
      ({ reportTime }) => reportTime,
    ),
    disputesInfos:
      proposed && !quarrels.length
        ? disputes(world)
            .filter(({ happenRegionCode }) => happenRegionCode.startsWith(town))
            .slice(0, 1)
        : newest(quarrels, ({ registDate }) => registDate),
    caseInfs: newest(
      cases(world).filter(({ caseInfPartyList }) => caseInfPartyList.some(isHe)),
      ({ createdDate }) => createdDate,
    ),
  }
}
