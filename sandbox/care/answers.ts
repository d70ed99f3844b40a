import { levelApi } from '@/features/care/api'
import { responsibleSlots } from '@/features/care/records'
import { inAreaOf } from '../area'
import { responsible } from '../grids/responsible'
import { play } from '../play'
import { stabilityDetails, stabilityLevels, stabilityTypes } from './classification'
import { correctPerson, enterPerson, listed, personOf, personsFound } from './persons'
import { needHelpPersons } from './records'
import { storedResponsible } from './responsible'

export default play(levelApi, {
  getStabilityTypeList: () => stabilityTypes,
  getStabilityLevelList: ({ typeId }) => stabilityLevels.filter((level) => level.typeId === typeId),
  getStabilityDetailList: ({ typeId, levelId }) =>
    stabilityDetails.filter((detail) => (levelId ? detail.levelId === levelId : detail.typeId === typeId)),
  getStabilityDetail: () => ({
    data: stabilityDetails.filter(({ levelId }) => levelId).map(({ id, name }) => ({ detailId: id, name })),
  }),

  queryNeedHelpResidentList: (asked, { world }) => listed(personsFound(world, asked), asked),
  queryNeedHelpResidentType(_, { world, org }) {
    const here = inAreaOf(world, org, needHelpPersons(world), 'reGridId')
    const [one = 0, two = 0, three = 0] = stabilityLevels.map(
      ({ id }) => here.filter(({ levelId }) => levelId === id).length,
    )
    return { one, two, three }
  },
  queryHelpDyResponsible: (asked, { world, user }) =>
    listed(
      personsFound(world, asked).filter(({ responsiblePeopleList }) =>
        responsiblePeopleList.some(({ targetUserId }) => targetUserId === user.id),
      ),
      asked,
    ),
  viewNeedHelpResident: ({ id }, { world }) => personOf(world, id),
  addNeedHelpResident(form, who) {
    enterPerson(who, form)
    return null
  },
  updateNeedHelpResident({ id, ...form }, { world }) {
    correctPerson(world, id, form)
    return null
  },

  queryListBizId: ({ id }, { world }) =>
    responsible(world).get(id) ??
    needHelpPersons(world).find((person) => person.id === id)?.responsiblePeopleList ??
    [],
  queryListBizIdGroupSort({ id }, { world }) {
    const { responsiblePeopleList } = personOf(world, id)
    return responsibleSlots.map(({ value, text }) => ({
      id: String(value),
      name: text,
      list: responsiblePeopleList
        .filter(({ targetUserSort }) => targetUserSort === value)
        .map((person) => ({ ...person, helpWorkInfo: [] })),
    }))
  },
  addResponsible({ bizCode, bizId, responsiblePersonVOS }, { world }) {
    const stored = storedResponsible(world, bizId, responsiblePersonVOS)
    if (bizCode === '10001') responsible(world).set(bizId, stored)
    else personOf(world, bizId).responsiblePeopleList = stored
    return null
  },
})
