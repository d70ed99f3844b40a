/*
 * Fills a new mailroom with two mails from each demo user who is not refused, spread over the days
 * before the world's present. The mails go through the mailroom's own send and read, so its checks
 * apply here too. Where a draft has an answer and somebody has read the mail, the first reader
 * writes back, and the sender may read that as well. The loop must run from the oldest mail to the
 * newest, because the boxes show them in the reverse order of sending.
 */
import { users } from '../prefecture/users'
import { defineRecords, HOUR } from '../machinery/world'
import { createMailroom, sendingOf } from './mails'

/** When the mails of a day are written, the last one first; answers come an hour later. */
const hours = [16, 14, 10, 8]

interface Draft {
  title: string
  content: string
  files?: string[]
  /** What one of the receivers writes back. */
  answer?: string
}
const drafts: Draft[] = [
  {
    title: '关于召开综治例会的通知',
    content:
      '各位同事：\n本周五上午9点在三楼会议室召开综治例会，请带上本辖区未办结的矛盾纠纷清单。\n不能参加的请提前说明。',
    files: ['document-minutes'],
    answer: '收到，我准时参加。清单会前发您。',
  },
  {
    title: '禁毒宣传材料',
    content: '新一批禁毒宣传材料已经印好，请各单位本周内派人到综治中心领取，并在集市日发放。现场照片请回传。',
    files: ['picture-12', 'picture-27'],
  },
  {
    title: '汛期值班安排',
    content: '下周值班表见附件。值班期间请保持电话畅通，临时调班请自行联系好接替人员。',
    files: ['document-duties'],
    answer: '周三我要下村走访，已和同事调换，请更新值班表。',
  },
  {
    title: '工作简报第12期',
    content: '本期简报刊登了两起邻里纠纷的调解经过，可供各村调解员参考。下期稿件请于25日前报送。',
    files: ['document-notice', 'picture-33'],
  },
  {
    title: '请协助核对流动人口名册',
    content: '工地新入驻一批务工人员，请协助核对姓名、来源地和联系电话，有出入的标注后发回。',
    answer: '已核对完，有3人联系电话有误，已电话更正。',
  },
  {
    title: '巡查方案征求意见',
    content: '汛期巡查方案初稿请各位看一看，重点是沿河住户和地质灾害点的巡查频次，有意见直接回复。',
    files: ['document-plan', 'document-draft'],
    answer: '建议把漫水桥也列入每日巡查点位，其他没有意见。',
  },
  {
    title: '培训签到表',
    content: '上周调解业务培训的签到情况已汇总，缺课的同志请在月底前补学。',
  },
  {
    title: '河道边护栏损坏，请安排维修',
    content: '今天巡查时发现村口河道边有两段护栏松动，学生上学经过，比较危险。现场照片附后，请尽快安排。',
    files: ['picture-5'],
    answer: '已通知施工队，明天上午到现场加固。',
  },
  {
    title: '调解协议书模板',
    content: '调解协议书模板已更新，增加了履行期限和联系方式两栏，请从今天起使用新模板。',
    files: ['document-draft'],
  },
  {
    title: '请报送本月重点人员走访情况',
    content: '请各村于本月底前报送重点人员走访情况，写明走访日期、本人状况和需要协调的困难。',
    answer: '本月已走访11户，两户需要民政部门协助，详情明天报送。',
  },
  {
    title: '集市日治安巡逻安排',
    content: '本周六集市人流较大，请派出所和网格员共同巡逻，上午8点在集市入口集合。',
    answer: '网格员4人参加，8点前到位。',
  },
  {
    title: '反诈宣传短视频脚本',
    content: '根据近期冒充客服退款的案例写了一个短视频脚本，请大家提意见，定稿后请各村广播站配合播放。',
    files: ['picture-41'],
  },
  {
    title: '学校周边安全检查情况',
    content: '今天对学校周边的餐馆和租书店进行了检查，发现两处消防通道堆放杂物，已当场清理。照片附后。',
    files: ['picture-18', 'picture-22'],
  },
  {
    title: '春节前走访慰问名单',
    content: '请各单位报送需要走访慰问的困难群众名单，每户写明家庭情况和联系人，本月20日截止。',
  },
]

/** All internal mails. At first everybody who may be tried out has some to read, and has written some himself. */
export const mailroom = defineRecords('mails', (world, random) => {
  const made = createMailroom()
  const people = [...users(world).values()].filter(({ demo, refused }) => demo && !refused)
  // A caller for whom it is the given time, so that send stamps the mail with that moment instead
  // of the present.
  const at = (time: number, user: (typeof people)[number]) => ({ world: { ...world, now: () => time }, user })

  const count = people.length * 2
  for (let index = 0; index < count; index++) {
    /** How many come after it; the last one is yesterday's. */
    const later = count - index - 1
    // Four mails share a day. With later at 0 to 3 the mail falls on yesterday at 16, 14, 10 or 8
    // o'clock; with 4 it falls on the day before that, at 16 again.
    const day = world.now() - (Math.floor(later / hours.length) + 1) * 24 * HOUR
    const time = new Date(day).setHours(hours[later % hours.length]!, random.int(0, 59), random.int(0, 59))
    const sender = people[index % people.length]!
    const { title, content, files = [], answer } = drafts[index % drafts.length]!
    const others = people.filter((one) => one !== sender)
    // The same person may be picked twice and is then kept once, so there can be fewer receivers
    // than draws.
    const receivers = new Set(Array.from({ length: random.int(2, 6) }, () => random.pick(others)))
    const mail = made.send(
      at(time, sender),
      sendingOf({ title, content, fileIds: files, receiveUserIds: [...receivers].map(({ id }) => id) }),
    )
    /** Old mails are read, of the new ones some. */
    const readers = mail.copies.filter(() => random.chance(0.95 - (index / count) * 0.7))
    // Reading is done as the owner of the copy, since the mailroom refuses anybody else. With 20
    // mails the chance of it falls from 0.95 for the first to 0.285 for the last.
    for (const { id, userId } of readers) made.read(at(time + HOUR, users(world).get(userId)!), id)
    const [first] = readers
    if (!answer || !first) continue
    // The two reply ids must belong together: the answerer's own copy and the mail behind it,
    // otherwise send refuses.
    const back = made.send(
      at(time + HOUR, users(world).get(first.userId)!),
      sendingOf({
        title: `回复：${title}`,
        content: answer,
        receiveUserIds: [sender.id],
        replyFlag: 0,
        replyId: mail.id,
        replyReceivedId: first.id,
      }),
    )
    if (random.chance(0.7)) made.read(at(time + 2 * HOUR, sender), back.copies[0]!.id)
  }
  return made
})
