/*
 * Builds the starting stock of requests that residents sent in, alternating between complaints and
 * legal questions. Each record takes its person from the residents and its region from that
 * person's grid, so that filters by region find it where the person lives. The answers of this
 * area later change these same objects in place when somebody replies, closes a record or hands it
 * over.
 */
import type { PfqjAdviceRecord } from '@/features/law-outreach/records'
import { disputeTypes } from '../disputes/records'
import { defineRecords, HOUR, timeText } from '../machinery/world'
import { pointOf } from '../map/places'
import { organisations } from '../prefecture/organisations'
import { residents } from '../prefecture/residents'

export interface StoredAdvice extends PfqjAdviceRecord {
  /** Complaints go to the centres, questions to the work group. */
  isAppeal: boolean
  /**
   * Complaints are matched to an organisation's area by this code; jcRegion holds only the text to
   * show.
   */
  jcRegionCode: string
}

const complaints = [
  '邻居建房堵了排水沟，下雨天水都倒灌进我家院子。',
  '村口砂石车超速行驶，多次反映没有人管。',
  '土地流转的租金拖了一年没有发。',
]
const questions = [
  '交通事故对方全责，误工费怎么算？',
  '老人没有写遗嘱，房子怎么分？',
  '网购被骗能不能追回来？',
]

export const advice = defineRecords('outreach-advice', (world, random) => {
  // Residents without a grid are left out, since the region, the address and the map point all
  // come from the grid.
  const people = [...residents(world).values()].filter(({ gridId }) => gridId)
  return Array.from({ length: 36 }, (_, index): StoredAdvice => {
    const isAppeal = index % 2 === 0
    // Steps of 37 spread the records over the list, and the remainder wraps them round: with 100
    // people, indexes 0 to 3 take persons 0, 37, 74 and 11. An empty list would make the index NaN
    // and the destructuring throw.
    const { name, mobile, idCard, gridId } = people[(index * 37) % people.length]!
    const grid = organisations(world).get(gridId!)!
    const type = random.pick(disputeTypes)
    const { lat, lng } = pointOf(world, grid.regionCode)
    // True for indexes 4, 9, 14 and so on to 34, seven of the 36, among both complaints and
    // questions. Index 4 was created 29 hours ago and answered 24 hours ago; as index * 6 is less
    // than index * 7 + 1, no reply is older than its request. An answered record still has
    // bjStatus 1, because a reply does not close it.
    const isAnswered = index % 5 === 4
    return {
      id: `outreach-advice-${index + 1}`,
      isAppeal,
      name,
      mobile,
      createdDate: timeText(world.now() - (index * 7 + 1) * HOUR),
      question: random.pick(isAppeal ? complaints : questions),
      questionType: isAppeal ? type.innerId : '01',
      questionTypeText: isAppeal ? type.text : '法律咨询',
      typeDesc: isAppeal && isAnswered ? type.text : null,
      status: isAnswered ? 1 : 0,
      bjStatus: 1,
      mdjfStatus: 1,
      replyMun: isAnswered ? 1 : 0,
      jcRegion: grid.region,
      jcRegionCode: grid.regionCode,
      gridId: grid.id,
      gridName: grid.name,
      address: `${grid.region}${random.int(1, 90)}号`,
      lat,
      lng,
      partiesList: isAppeal
        ? [{ name, mobile, certificateCode: idCard, address: grid.region, gender: { innerId: '1' } }]
        : [],
      imageFilesList: isAppeal ? [{ fileId: `picture-${random.int(1, 60)}`, fileName: '现场.jpg' }] : [],
      videoFilesList: [],
      audioFilesList: [],
      filesList: [],
      replyRecordList: isAnswered
        ? [
            {
              id: `outreach-reply-${index + 1}`,
              orgName: '松岭县司法局',
              userName: '值班人员',
              createdDate: timeText(world.now() - index * 6 * HOUR),
              content: '您反映的情况已收到，我们会尽快核实。',
              filesList: [],
            },
          ]
        : [],
      handleHisList: [],
    }
  })
})
