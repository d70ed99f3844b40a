/*
 * Lists, shows and adds help records. Both lists go through listed for the text, the time span and
 * the paging, and differ only in how the records are chosen beforehand. Adding a record also
 * updates the persons it is about.
 */
import { helpRecordApi } from '@/features/care/api'
import { inAreaOf } from '../prefecture/area'
import { personOf } from '../care/persons'
import { filesOf } from '../files/store'
import { paged, play, refuse } from '../machinery/play'
import { timeText } from '../machinery/world'
import { about, helpRecords, ratings, type StoredHelp } from './records'

type Asked = Partial<
  Record<'page' | 'limit' | 'size' | 'sorts' | 'content' | 'startTime' | 'endTime', string>
>

/**
 * size serves as the limit, but a limit in the query wins because it is spread later.
 */
const listed = (records: StoredHelp[], { content = '', startTime, endTime, size, ...page }: Asked) =>
  paged(
    records.filter(
      (record) =>
        record.content.includes(content) &&
        (!startTime || record.createdDate >= startTime) &&
        (!endTime || record.createdDate <= endTime),
    ),
    { limit: size, ...page },
  )

export default play(helpRecordApi, {
  queryHelpList({ stableObjectsId, ...asked }, { world, org }) {
    const all = helpRecords(world)
    // A given person replaces the limit to the organisation's area.
    return listed(
      stableObjectsId
        ? all.filter(({ stableObjects }) => stableObjects.some(({ id }) => id === stableObjectsId))
        : inAreaOf(world, org, all, 'gridId'),
      asked,
    )
  },
  queryMyHelpList: (asked, { world, user }) =>
    listed(
      helpRecords(world).filter(({ writerId }) => writerId === user.id),
      asked,
    ),
  viewDynamicDetailNew: ({ id }, { world }) =>
    helpRecords(world).find((record) => record.id === id) ?? refuse('帮扶记录不存在'),

  addNeedHelp(form, { world, user, org }) {
    const persons = form.listFocusOnResidents.map((id) => personOf(world, id))
    // The default is evaluated only for an empty list, so the refusal comes before anything is
    // changed.
    const [first = refuse('请选择帮扶对象')] = persons
    const time = timeText(world.now())
    // An earlier first help time stays as it is.
    for (const person of persons) person.firstHelpTime ||= form.taskEndTime
    // The first person chosen decides the grid and region of the whole record. Ratings are sent
    // from 1, so '2' reads index 1.
    helpRecords(world).push({
      id: `help-${helpRecords(world).length + 1}`,
      createdDate: time,
      taskEndTime: form.taskEndTime,
      writerId: user.id,
      name: user.name,
      gridName: org.name,
      gridId: first.reGridId,
      regionCode: first.regionCode,
      stableObjects: persons.map(about),
      content: form.content,
      helpScoreRadioDesc: ratings[Number(form.helpScoreRadio) - 1]!,
      helpMeansName: '',
      selfRating: 0,
      imageFiles: filesOf(world, form.listImageFiles),
      otherFiles: filesOf(world, form.listOtherFiles),
    })
    return null
  },
})
