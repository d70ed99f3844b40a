/*
 * Finds, enters and corrects the persons of the care ledger. Forms pass through told, which turns
 * what was sent into the ledger's fields and takes the place from the grid; refuseHelped then
 * looks for the same identity number in that township, and only after that is the shared array of
 * needHelpPersons changed. Queries go through personsFound and then listed, which cuts the result
 * into pages.
 */
import type { PersonQuery } from '@/features/care/api'
import type { NeedHelpResident, NeedHelpResidentForm, SentPerson } from '@/features/care/records'
import { paged, refuse, type Who } from '../machinery/play'
import { organisations } from '../prefecture/organisations'
import { liesIn } from '../prefecture/regions'
import { timeText, type World } from '../machinery/world'
import { stabilityDetails } from './classification'
import { needHelpPersons } from './records'

/** Conditions as queries send them. */
type Asked = { [Field in keyof PersonQuery]?: string | undefined }

/**
 * Gives the stored record itself, so callers may change the person through it. An unknown id is
 * refused, never answered with undefined.
 */
export const personOf = (world: World, id: string) =>
  needHelpPersons(world).find((person) => person.id === id) ?? refuse('帮扶对象不存在')

/** The persons that a query asks for. */
export function personsFound(world: World, asked: Asked) {
  // Queries name the grid in two ways; reGridId wins when both are given.
  const gridId = asked.reGridId || asked.gridId
  const { regionCode, name, searchKey, mobile, idCard, helpLevel, helpTypeDetail, orgId } = asked
  const { izHelpRecord, izResponsiblePerson, startTime, endTime } = asked
  // A condition that is missing or empty lets everybody through, and the others must all hold. For
  // izHelpRecord and izResponsiblePerson 0 means yes: izHelpRecord 0 keeps those with a
  // firstHelpTime, any other value those without. With currentLevel YES only persons directly in
  // the region and without a grid remain.
  return needHelpPersons(world).filter(
    (person) =>
      (!regionCode || liesIn(person.regionCode, regionCode)) &&
      (asked.currentLevel !== 'YES' || (person.regionCode === regionCode && !person.reGridId)) &&
      (!gridId || person.reGridId === gridId) &&
      (!name || person.name.includes(name)) &&
      (!mobile || person.mobile.includes(mobile)) &&
      (!idCard || person.idCard.includes(idCard)) &&
      (!searchKey || [person.name, person.mobile, person.idCard].some((text) => text.includes(searchKey))) &&
      (!helpLevel || person.levelId === helpLevel) &&
      (!helpTypeDetail || person.detailSet.some(({ id }) => id === helpTypeDetail)) &&
      (!izHelpRecord || (izHelpRecord === '0') === Boolean(person.firstHelpTime)) &&
      (!izResponsiblePerson ||
        (izResponsiblePerson === '0') === Boolean(person.responsiblePeopleList.length)) &&
      (!startTime || person.createdDate >= startTime) &&
      (!endTime || person.createdDate <= endTime) &&
      (!orgId || person.responsiblePeopleList.some(({ targetOrgId }) => targetOrgId === orgId)),
  )
}

/** Without a limit a list comes whole. */
export const listed = (found: NeedHelpResident[], { page, limit, sorts }: Asked) =>
  paged(found, { page, limit: limit ?? found.length, sorts })

/** Somebody belongs where his grid lies, whoever writes about him. */
function placeOf(world: World, gridId: string) {
  // An unknown grid gives undefined, which adds nothing when spread, so the place that the form
  // sent stays.
  const grid = organisations(world).get(gridId)
  return grid && { reGridName: grid.name, region: grid.region, regionCode: grid.regionCode }
}

/** What a form tells of a person. */
function told(world: World, form: SentPerson | NeedHelpResidentForm) {
  // The two kinds of form differ: one may bring levelName, the other level, and the name falls
  // back to the latter. detailName is taken out because the names come from the catalogue below.
  const {
    detailList,
    detailId,
    detailName: _,
    level = '',
    levelName = level,
    ...person
  } = form as SentPerson & Partial<NeedHelpResidentForm>
  // A list of details goes before the single detailId, which counts only when the list is empty.
  // Ids that the catalogue does not know are left out of detailSet.
  const details = new Set(detailList.length ? detailList : [detailId])
  return {
    ...person,
    ...placeOf(world, person.reGridId),
    levelName,
    detailSet: stabilityDetails.filter(({ id }) => details.has(id)).map(({ id, name }) => ({ id, name })),
  }
}

/** Where a region's ledger has somebody. */
export const helpedIn = (world: World, regionCode: string, idCard: string, id?: string) =>
  needHelpPersons(world).find(
    (person) => person.idCard === idCard && person.id !== id && liesIn(person.regionCode, regionCode),
  )
/** Each township keeps a ledger. */
export const townOf = (regionCode: string) => `${regionCode.slice(0, 9)}000`

/** Nobody stands twice in one ledger; whoever tries learns where to find him. Who has moved may stand in another one. */
export function refuseHelped(world: World, regionCode: string, idCard: string, id?: string) {
  // The id is given when somebody is corrected, so that he is not found as his own double.
  const known = helpedIn(world, regionCode, idCard, id)
  if (known) refuse(`该人员已存在帮扶对象当中（${known.region}${known.reGridName}）`)
}

/** Takes somebody into the ledger. */
export function enterPerson(
  { world, org }: Pick<Who, 'world' | 'org'>,
  form: SentPerson | NeedHelpResidentForm,
  more: Partial<NeedHelpResident> = {},
) {
  // The form must be read first, because the township to search is that of the grid, which may
  // differ from the region in the form.
  const written = told(world, form)
  refuseHelped(world, townOf(written.regionCode), form.idCard)
  const persons = needHelpPersons(world)
  // The defaults come after the form's fields, and more comes last. A confirmed report can
  // therefore replace the source and the empty list of responsible persons.
  const person: NeedHelpResident = {
    ...written,
    id: `person-${world.now()}-${persons.length}`,
    formSource: '台账录入',
    createdDate: timeText(world.now()),
    orgName: org.name,
    firstHelpTime: '',
    responsiblePeopleList: [],
    ...more,
  }
  persons.push(person)
  return person
}

/** Corrects what the ledger holds of somebody. */
export function correctPerson(world: World, id: string, form: NeedHelpResidentForm) {
  // The double check comes before the assignment, so a refused correction leaves the person as he
  // was. Fields that the form does not bring, such as the date of entry, keep their values.
  const written = told(world, form)
  refuseHelped(world, townOf(written.regionCode), form.idCard, id)
  Object.assign(personOf(world, id), written)
}
