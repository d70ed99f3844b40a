/*
 * Sets up the records behind the legal advice: the firm, a station for each township, the lawyers,
 * a few questions and the points earned so far. Lawyers are the users with the matching worker
 * role and are keyed by user id, so a caller's own id finds his entry. The questions and points
 * are built from the lawyers, and the answers then change all three in place.
 */
import type { AdviceRecord, LegalOrg, LegalUser, PointsEntry } from '@/features/legal-aid/records'
import { defineRecords, HOUR, timeText, type World } from '../machinery/world'
import { organisations } from '../prefecture/organisations'
import { users } from '../prefecture/users'

/**
 * Values run from '01' to '06'. The zero is simply put in front, so a tenth entry would become
 * '010'.
 */
export const advisoryTypes = ['婚姻家庭', '劳动争议', '合同纠纷', '人身损害', '土地房屋', '其他'].map(
  (itemText, index) => ({ id: `skill-${index + 1}`, itemText, itemValue: `0${index + 1}` }),
)

export const firm: LegalOrg = {
  id: 'firm-1',
  name: '松岭县法律援助中心',
  regionCode: '990821000000',
  introduction: '为群众提供免费法律咨询、代写文书和诉讼代理服务，工作日均有律师值班。',
}

/** Every township has a station, and all of them the same firm. */
export const stations = defineRecords('legal-stations', (world, random) =>
  [...organisations(world).values()]
    .filter(({ id, properties }) => properties === 3 && id.startsWith('org-'))
    .map(({ regionCode, region }): LegalOrg => ({
      id: `station-${regionCode}`,
      name: `${region}公共法律服务站`,
      region: `${region}文化路1号`,
      regionCode,
      photo: `picture-${random.int(1, 60)}`,
      introduction: '周一至周五 9:00 至 17:00 开放，可现场咨询，也可在线提问。',
    })),
)

/**
 * Reads the role from the user record. An unknown id or a user without worker roles gives false.
 */
export const isLawyer = (world: World, id: string) =>
  Boolean(users(world).get(id)?.workerRoles?.includes('legal-advice'))

/**
 * Each lawyer has at least the first skill, as index 0 passes without a draw; the others are added
 * with a chance of 0.4 each.
 */
export const lawyers = defineRecords(
  'lawyers',
  (world, random) =>
    new Map(
      [...users(world).values()]
        .filter(({ id }) => isLawyer(world, id))
        .map(({ id, name, account, idCard }): [string, LegalUser] => [
          id,
          {
            id,
            name,
            mobile: account,
            idCard,
            workYear: random.int(3, 20),
            introduction: '长期从事基层法律服务，擅长用群众听得懂的话讲清楚法律关系。',
            photo: `portrait-${id}`,
            org: firm,
            skillDictItem: advisoryTypes.filter((_, index) => !index || random.chance(0.4)),
          },
        ]),
    ),
)

/**
 * The second text must equal an itemText in advisoryTypes exactly, or finding its itemValue
 * throws.
 */
const asked: [question: string, type: string][] = [
  ['我家的宅基地被邻居占了半米，该怎么要回来？', '土地房屋'],
  ['在工地干了三个月没有拿到工资，老板说没钱，怎么办？', '劳动争议'],
  ['和丈夫分居两年了，孩子判给谁？', '婚姻家庭'],
  ['租出去的门面对方不肯搬，合同已经到期。', '合同纠纷'],
  ['被邻居家的狗咬伤，医药费谁出？', '人身损害'],
]
/**
 * The position is the status number, so the order must not change: 0 waiting, 1 in progress, 2
 * finished, 3 refused.
 */
export const statusTexts = ['待回复', '办理中', '已结束', '已拒绝']

export const advices = defineRecords('legal-advices', (world) => {
  const [first] = lawyers(world).values()
  // Askers are demo accounts that have no worker roles, so none of them is a lawyer.
  const askers = [...users(world).values()].filter(({ demo, workerRoles }) => demo && !workerRoles)
  return asked.map(([question, questionTypeText], index): AdviceRecord & { askerId: string } => {
    // Every third account asks: indexes 0, 3, 6, 9 and 12. With five questions at least 13 such
    // accounts are needed, otherwise reading asker.id throws.
    const asker = askers[index * 3]!
    // The first two questions are left for any lawyer to take. The other three go to the first
    // lawyer, who must therefore exist.
    const isPublic = index < 2
    return {
      id: `advice-${index + 1}`,
      askerId: asker.id,
      name: asker.name,
      mobile: asker.account,
      ...(!isPublic && { userId: first!.id, userName: first!.name, orgId: firm.id, orgName: firm.name }),
      questionType: advisoryTypes.find(({ itemText }) => itemText === questionTypeText)!.itemValue,
      questionTypeText,
      question,
      createdDate: timeText(world.now() - (index + 1) * 9 * HOUR),
      status: 0,
      statusDesc: statusTexts[0]!,
      filesList: [],
      replyRecordList: [],
    }
  })
})

/** What lawyers have earned: some for every sign-in, more for every answer. */
export const points = defineRecords('legal-points', (world) => {
  const earned = new Map<string, Required<PointsEntry>[]>()
  // Every lawyer gets 12 entries, newest first and 26 hours apart, the latest from 26 hours ago,
  // so none falls on today. Indexes 0, 3, 6 and 9 score 5 and the other eight score 1, which makes
  // 28.
  for (const id of lawyers(world).keys())
    earned.set(
      id,
      Array.from({ length: 12 }, (_, index) => ({
        itemName: index % 3 ? '每日登录' : '回复法律咨询',
        score: index % 3 ? 1 : 5,
        createdDate: timeText(world.now() - (index + 1) * 26 * HOUR),
      })),
    )
  return earned
})
