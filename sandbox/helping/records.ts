/*
 * Generates the stock of help records and finds those that one writer made for one person. Only
 * persons with a first help time and somebody responsible get any, from none to two each, written
 * by one of those responsible. New records are pushed to the same list by the answers.
 */
import type { HelpRecord, NeedHelpResident } from '@/features/care/records'
import { needHelpPersons } from '../care/records'
import { somePictures } from '../files/store'
import { DAY, defineRecords, timeText, type World } from '../machinery/world'

export interface StoredHelp extends HelpRecord {
  /**
   * The user's id, by which a writer's own records are found.
   */
  writerId: string
  /** The person's grid, or without one his region. */
  gridId: string
  regionCode: string
}

/**
 * The order counts: forms send the position, starting from 1. Generated records draw from the
 * first three only.
 */
export const ratings = ['趋于平稳', '向好转化', '无明显变化', '暴力倾向升级']
const visits = [
  '上门走访，了解近期生活情况，送去米油等慰问品。',
  '陪同到乡卫生院复诊取药，叮嘱按时服药。',
  '电话联系本人和家属，近期在外务工，情绪稳定。',
  '帮助申请临时救助，材料已交乡民政办。',
  '约谈本人，讲解相关法律规定，劝其依法表达诉求。',
  '介绍到村公益性岗位上班，下周一到岗。',
]

export const about = ({ id, name, idCard }: NeedHelpResident) => ({ id, name, idCard })

export const helpRecords = defineRecords('help-records', (world, random) => {
  const now = timeText(world.now())
  // The texts of the last 90 days are made once and then picked from for each record.
  const days = Array.from({ length: 90 }, (_, ago) => timeText(world.now() - ago * DAY).slice(0, 10))
  return needHelpPersons(world)
    .filter(({ firstHelpTime, responsiblePeopleList }) => firstHelpTime && responsiblePeopleList.length)
    .flatMap((person) => Array.from({ length: random.int(0, 2) }, () => person))
    .map((person, index): StoredHelp => {
      const { reGridId, regionCode, responsiblePeopleList } = person
      const writer = random.pick(responsiblePeopleList)
      const [day, first] = [random.pick(days), person.firstHelpTime.slice(0, 10)]
      // Takes the later of the two days, so no help comes before the first. Hours and minutes
      // start at 10 and need no padding, which keeps the text comparison with now valid.
      const time = `${day > first ? day : first} ${random.int(10, 17)}:${random.int(10, 59)}:00`
      // Without spreads: there are thousands.
      return {
        id: `help-${index + 1}`,
        writerId: writer.targetUserId,
        name: writer.targetUserName,
        gridName: writer.targetOrgName,
        gridId: reGridId,
        regionCode,
        createdDate: time < now ? time : now,
        stableObjects: [about(person)],
        helpScoreRadioDesc: ratings[random.int(0, 2)]!,
        helpMeansName: '',
        selfRating: 0,
        content: random.pick(visits),
        imageFiles: somePictures(random, 1, 2).map((id) => ({ id, name: '' })),
      }
    })
})

/** What somebody did for a person. */
export const helpFor = (world: World, personId: string, writerId: string) =>
  helpRecords(world).filter(
    (record) => record.writerId === writerId && record.stableObjects.some(({ id }) => id === personId),
  )
