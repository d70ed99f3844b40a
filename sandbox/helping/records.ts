import type { HelpRecord, NeedHelpResident } from '@/features/care/records'
import { needHelpPersons } from '../care/records'
import { somePictures } from '../files/store'
import { defineRecords, timeText } from '../world'

const DAY = 86_400_000

export interface StoredHelp extends HelpRecord {
  writerId: string
  /** The person's grid, or without one his region. */
  gridId: string
  regionCode: string
}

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
  return needHelpPersons(world)
    .filter(({ firstHelpTime, responsiblePeopleList }) => firstHelpTime && responsiblePeopleList.length)
    .flatMap((person) => Array.from({ length: random.int(0, 3) }, () => person))
    .map((person, index): StoredHelp => {
      const { reGridId, regionCode, responsiblePeopleList } = person
      const writer = random.pick(responsiblePeopleList)
      const days = (world.now() - new Date(person.firstHelpTime).getTime()) / DAY
      const day = timeText(world.now() - random.int(0, Math.min(90, days)) * DAY).slice(0, 10)
      const time = `${day} ${random.int(10, 17)}:${random.int(10, 59)}:00`
      return {
        ...{ id: `help-${index + 1}`, gridId: reGridId, regionCode, writerId: writer.targetUserId },
        ...{ name: writer.targetUserName, gridName: writer.targetOrgName },
        createdDate: time < now ? time : now,
        stableObjects: [about(person)],
        helpScoreRadioDesc: random.pick(ratings.slice(0, 3)),
        ...{
          helpMeansName: '',
          selfRating: 0,
          content: random.pick(visits),
          imageFiles: somePictures(random, 1, 2).map((id) => ({ id })),
        },
      }
    })
})
