/*
 * Answers the calls about persons needing help: the ledger itself, the disputes' parties waiting
 * to enter it, the figures by region and the signing of the data agreement. Queries select with
 * personsFound, and the lists of persons then go through listed, while the figures are counted
 * from the same selection. Changes first check the organisation or open the party and only then
 * write. The answers for the flow are appended at the end, so that one list goes out.
 */
import { levelApi, useProtocolApi } from '@/features/care/api'
import type { NeedHelpResident, NeedHelpResidentForm } from '@/features/care/records'
import { responsibleSlots } from '@/features/responsible/records'
import { secretaryDataApi } from '@/features/statistics/api'
import { inAreaOf } from '../prefecture/area'
import { helpFor } from '../helping/records'
import type { Counter } from '../machinery/counter'
import { newest } from '../machinery/newest'
import { paged, play, refuse } from '../machinery/play'
import { placeOf } from '../machinery/regionFigures'
import { liesIn } from '../prefecture/regions'
import { defineRecords } from '../machinery/world'
import { stabilityDetails, stabilityLevels, stabilityTypes } from './classification'
import flowAnswers from './flowAnswers'
import { involvedIn } from './involvement'
import { decideParty, openParty, partyOf, proposedParties } from './parties'
import { correctPerson, enterPerson, listed, personOf, personsFound } from './persons'
import rows from './rows'

/** Who has signed the agreement on the data of persons needing help. */
const signers = defineRecords('agreement-signers', () => new Set<string>())

/**
 * The totals follow the order of stabilityLevels, and the callers unpack them by position.
 * Reordering the levels would swap their figures.
 */
const byLevel = (found: Counter<NeedHelpResident>) => stabilityLevels.map(({ id }) => found.ofType(id).total)

export default [
  ...play(levelApi, {
    getStabilityTypeList: () => stabilityTypes,
    getStabilityLevelList: ({ typeId }) => stabilityLevels.filter((level) => level.typeId === typeId),
    // A given level decides alone and the type is ignored. Without a level, the type selects.
    getStabilityDetailList: ({ typeId, levelId }) =>
      stabilityDetails.filter((detail) => (levelId ? detail.levelId === levelId : detail.typeId === typeId)),
    // Classes of places have no level, so this filter leaves only the classes of persons.
    getStabilityDetail: () => ({
      data: stabilityDetails.filter(({ levelId }) => levelId).map(({ id, name }) => ({ detailId: id, name })),
    }),

    queryNeedHelpResidentList: (asked, { world }) => listed(personsFound(world, asked), asked),
    /** Whoever answers for a person sees him in full. */
    queryNeedHelpResidentListByDesensitization(asked, { world, user }) {
      // The rows are rebuilt field by field, so only what is named here goes out. The other parts
      // of the page pass unchanged.
      const { content, ...page } = listed(personsFound(world, asked), asked)
      return {
        ...page,
        data: content.map(
          ({ id, name, mobile, formSource, levelName, detailSet, responsiblePeopleList }) => ({
            id,
            name,
            mobile,
            form_source: formSource,
            level_name: levelName,
            detailName: detailSet.map(({ name }) => name).join('、'),
            izShow: responsiblePeopleList.some(({ targetUserId }) => targetUserId === user.id) ? 'YES' : 'NO',
          }),
        ),
      }
    },
    queryNeedHelpResidentType(_, { world, org }) {
      const [one = 0, two = 0, three = 0] = byLevel(rows.count(world).in(org))
      return { one, two, three }
    },
    // The selection by responsible user comes before listed, so that the list is built from his
    // own persons alone.
    queryHelpDyResponsible: (asked, { world, user }) =>
      listed(
        personsFound(world, asked).filter(({ responsiblePeopleList }) =>
          responsiblePeopleList.some(({ targetUserId }) => targetUserId === user.id),
        ),
        asked,
      ),
    queryAllPersonCase: ({ idCard }, { world }) => involvedIn(world, idCard),
    viewNeedHelpResident: ({ id }, { world }) => personOf(world, id),
    addNeedHelpResident(form, who) {
      const { world, org } = who
      // The form is put in a list of one because inAreaOf filters lists. An empty result means its
      // grid lies outside the area of the organisation.
      if (org.properties !== 3 || !inAreaOf(world, org, [form], 'reGridId').length)
        refuse('您没有添加该网格帮扶对象的权限')
      enterPerson(who, form)
      return null
    },
    updateNeedHelpResident({ id, ...form }, { world, org }) {
      // The area is judged by the stored person and not by the form, so a grid named in the form
      // has no say in it.
      if (org.properties !== 3 || !inAreaOf(world, org, [personOf(world, id)], 'reGridId').length)
        refuse('您没有更新该人员信息的权限')
      correctPerson(world, id, form)
      return null
    },

    queryListBizIdGroupSort({ id }, { world }) {
      const { responsiblePeopleList } = personOf(world, id)
      // Starting from the slots and not from the people keeps a slot nobody holds, with an empty
      // list.
      return responsibleSlots.map(({ value, text }) => ({
        id: String(value),
        name: text,
        list: responsiblePeopleList
          .filter(({ targetUserSort }) => targetUserSort === value)
          .map((person) => ({ ...person, helpWorkInfo: helpFor(world, id, person.targetUserId) })),
      }))
    },
  }),

  /** Parties of disputes on their way into the ledger. */
  ...play(levelApi, {
    getConfirmedList({ flowStatus, filter = '', ...page }, { world, org }) {
      // Three conditions must hold together: the region, the status if one is asked for, and the
      // filter text in name, mobile or identity number. The status is compared as text because the
      // query brings it so.
      const found = proposedParties(world).filter(
        (party) =>
          liesIn(party.regionCode, org.regionCode) &&
          (!flowStatus || String(party.flowStatus) === flowStatus) &&
          [party.name, party.mobile, party.idCard].some((text) => text.includes(filter)),
      )
      // A party that was never changed has no last modified date and is sorted by its creation.
      return paged(
        newest(found, ({ lastModifiedDate, createdDate }) => lastModifiedDate || createdDate),
        page,
      )
    },
    viewConfirmedDetail: ({ id }, { world }) => partyOf(world, id),
    dealConfirmed({ id, izHelp, helpReason, needHelpResidentVO }, who) {
      // The party is opened before anything is written, so a failure here leaves the ledger
      // untouched.
      openParty(who, id)
      // 0 stands for yes: the party then enters the ledger as a person, marked as coming from a
      // dispute. With another value only the decision is recorded.
      if (izHelp === 0)
        enterPerson(who, needHelpResidentVO as NeedHelpResidentForm, { formSource: '矛盾纠纷转入' })
      decideParty(who, id, izHelp, helpReason)
      return null
    },
    deleteConfirmed({ id }, who) {
      const all = proposedParties(who.world)
      // The entry is looked up by identity, so openParty has to hand back the very object in the
      // list and not a copy.
      all.splice(all.indexOf(openParty(who, id)), 1)
      return null
    },
  }),

  ...play(secretaryDataApi, {
    secretaryNeedHelpResidentAll({ regionCode: asked, ...conditions }, { world, org }) {
      // Without a region in the question, the asker's own one is both the filter and the root of
      // the places.
      const regionCode = asked || org.regionCode
      return rows
        .count(world, personsFound(world, { ...conditions, regionCode }))
        .places(regionCode)
        .map(({ found, ...place }) => {
          const [levelOne, levelTwo, levelThree] = byLevel(found)
          return {
            ...place,
            allCount: found.total,
            levelOne: levelOne!,
            levelTwo: levelTwo!,
            levelThree: levelThree!,
            hasRecord: found.where(({ firstHelpTime }) => firstHelpTime).total,
            hasResponsible: found.where(({ responsiblePeopleList }) => responsiblePeopleList.length).total,
          }
        })
    },
    // The chosen class is taken out of the conditions, so that the other classes keep their
    // figures too.
    secretaryNeedHelpResidentType({ helpTypeDetail: _, ...asked }, { world }) {
      const found = personsFound(world, { ...asked, ...placeOf(asked.regionCode, 'reGridId') })
      return stabilityDetails
        .filter(({ levelId }) => levelId && (!asked.helpLevel || levelId === asked.helpLevel))
        .map(({ id, name }) => ({
          innerId: id,
          name,
          ct: found.filter(({ detailSet }) => detailSet.some((detail) => detail.id === id)).length,
        }))
    },
  }),

  ...play(useProtocolApi, {
    getUseProtocolStatus: (_, { world, user }) => ({ izSign: signers(world).has(user.id) }),
    signUseProtocol(_, { world, user }) {
      // Signing again changes nothing, since a set holds each user once.
      signers(world).add(user.id)
      return null
    },
  }),

  ...flowAnswers,
]
