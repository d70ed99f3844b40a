/*
 * Invents the parties of disputes that are proposed for the ledger and lets a township decide
 * about them. Each region of level 3 gets six: the first four wait and the last two are decided
 * already. A decision goes through openParty, which checks the caller and the party's state, and
 * decideParty then writes to the stored record, so later reads of proposedParties show it.
 */
import type { NeedHelpConfirmed } from '@/features/care/records'
import { idCard } from '../grids/people'
import { organisations } from '../prefecture/organisations'
import { refuse, type Who } from '../machinery/play'
import { allRegions, liesIn } from '../prefecture/regions'
import { colleagues, personName } from '../prefecture/users'
import { defineRecords, HOUR, timeText, type World } from '../machinery/world'
import { needHelpPersons } from './records'

const reasons = [
  '邻里纠纷多次调解未果，当事人情绪激动',
  '家庭矛盾突出，需要持续关注',
  '欠薪纠纷当事人，生活困难',
]

/** Parties of disputes that are proposed for the ledger, some in each township; one of them is in it already. */
export const proposedParties = defineRecords('proposed-parties', (world, random): NeedHelpConfirmed[] =>
  [...allRegions(world).values()]
    .filter(({ level }) => level === 3)
    .flatMap(({ id: regionCode, name: region, children }, town) => {
      // Somebody from the ledger of the township's first village becomes the third party, which
      // gives a case of a person already helped. If that village has nobody there, the third party
      // is invented like the others.
      const known = needHelpPersons(world).find((person) => person.regionCode === children[0]!.id)
      const [decider] = colleagues(world, `org-${regionCode}`)
      return Array.from({ length: 6 }, (_, index): NeedHelpConfirmed => {
        const isDecided = index > 3
        // Steps of 30 hours with at most 20 added keep a township's parties in order, the newest
        // first. The fifth came at least 122 hours ago, so its decision 5 hours later still lies
        // in the past.
        const since = world.now() - (index * 30 + random.int(2, 20)) * HOUR
        const person =
          index === 2 && known
            ? known
            : {
                name: personName(random),
                idCard: idCard(random, regionCode),
                mobile: `136${random.int(10_000_000, 99_999_999)}`,
              }
        return {
          id: `party-${town + 1}-${index + 1}`,
          certificateType: '1',
          name: person.name,
          idCard: person.idCard,
          mobile: person.mobile,
          region,
          regionCode,
          entryRegion: region,
          confirmRegionCode: regionCode,
          reGridId: '',
          reGridName: '',
          levelId: '',
          levelName: '',
          detailId: '',
          detailName: '',
          formSource: '矛盾纠纷转入',
          formSourceCode: 2,
          remark: random.pick(reasons),
          createdDate: timeText(since),
          helpReasonFileList: [],
          ...stateOf(isDecided ? 1 : undefined),
          helpReason: isDecided ? '无需帮扶' : '',
          ...(isDecided && {
            confirmOrgName: organisations(world).get(`org-${regionCode}`)!.name,
            confirmUserName: decider!.name,
            lastModifiedDate: timeText(since + 5 * HOUR),
          }),
        }
      })
    }),
)

/**
 * Keeps the decision and the state of the flow in step. Undefined is a party still waiting, with
 * flowStatus 0; 0 means help is needed and 1 that it is not, and both set flowStatus to 1.
 */
const stateOf = (izHelp: 0 | 1 | undefined) => ({
  izHelp,
  izHelpDesc: izHelp === undefined ? '待确认' : izHelp ? '否' : '是',
  ...(izHelp === undefined
    ? { flowStatus: 0, flowStatusDesc: '待处理' }
    : { flowStatus: 1, flowStatusDesc: '已处理' }),
})

export const partyOf = (world: World, id: string) =>
  proposedParties(world).find((party) => party.id === id) ?? refuse('该记录不存在')

/** A party that waits for a decision of the caller, who works for its township. */
export function openParty({ world, org }: Pick<Who, 'world' | 'org'>, id: string) {
  const party = partyOf(world, id)
  // The caller's organisation must have properties 3 and its region must hold the party's; either
  // failing refuses the call.
  if (org.properties !== 3 || !liesIn(party.regionCode, org.regionCode)) refuse('您没有办理该事项的权限')
  // Any flowStatus but 0 means decided, so a party is decided once, and whoever comes later learns
  // by whom.
  return party.flowStatus ? refuse(`该当事人已由${party.confirmUserName}处理`) : party
}

export function decideParty(who: Who, id: string, izHelp: 0 | 1, helpReason: string) {
  const { world, org, user } = who
  // openParty runs before anything is written and returns the stored party, not a copy. The ledger
  // is not touched here; only the party's record changes.
  Object.assign(openParty(who, id), {
    ...stateOf(izHelp),
    helpReason,
    confirmOrgName: org.name,
    confirmUserName: user.name,
    lastModifiedDate: timeText(world.now()),
  })
}
