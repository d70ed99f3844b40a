/*
 * Moves a dispute between its stored record, the values a form edits and the draft that is sent.
 * `formOf` fills the form from the record or, for a new dispute, from `me`; that one shape then
 * goes to `missingFields`, `titleOf` and `dossierOf`. In `dossierOf` blanks come first, the form
 * over them and `more` last, so the caller has the final word, and parties and files shrink to
 * ids. The title is not worked out there: it stays empty unless `more` brings it.
 */
import { me } from '@/backend/me'
import type { Party, StoredFile } from '@/backend/records'
import { allOfKind, idsOf } from '@/ui/attachments'
import type { FileKind } from '@/ui/fileKinds'
import type { Coordinate } from '@/ui/usePlace'
import {
  namedFiles,
  type DisputeDetail,
  type DisputeDraft,
  type MediateFail,
  type MediateSuccess,
} from './records'

/** What forms ask of a dispute. */
export interface DisputeForm {
  address: string
  /**
   * Latitude comes from the stored Y and longitude from X; both are empty texts for a new dispute.
   */
  coordinate: Coordinate
  /** The county of the place. */
  regionCode?: string | undefined
  regionName?: string | undefined
  type: string
  typeName: string
  riskLevel: number
  happenGridId: string
  happenGridName: string
  happenRegionCode: string
  happenRegionName: string
  parties: Party[]
  applyContent: string
  files: StoredFile[]
}

/** A form starts with the stored dispute, or with where the user works. */
export function formOf(dispute?: DisputeDetail): DisputeForm {
  // These defaults step in for undefined only, so a stored null would pass through.
  const {
    happenGridId = '',
    happenGridName = '',
    happenRegionCode = '',
    happenRegionName = '',
  } = dispute ?? {}
  // At these two levels the user's own region can serve as the place of the dispute; `me.org` has
  // to be set for them, as its region gives the name.
  const isVillage = me.level === 'village' || me.level === 'grid'
  // A stored dispute keeps its own grid and region even where they are blank; the user's never
  // fill such gaps.
  return {
    address: dispute?.address ?? '',
    coordinate: { lat: dispute?.geometryWktY ?? '', lng: dispute?.geometryWktX ?? '' },
    regionCode: dispute?.regionCode,
    regionName: dispute?.regionName,
    type: dispute?.type?.innerId ?? '',
    typeName: dispute?.type?.text ?? '',
    riskLevel: Number(dispute?.riskLevel ?? 3),
    ...(dispute
      ? { happenGridId, happenGridName, happenRegionCode, happenRegionName }
      : {
          happenGridId: me.grid?.id ?? '',
          happenGridName: me.grid?.name ?? '',
          happenRegionCode: isVillage ? me.regionCode : '',
          happenRegionName: isVillage ? me.org!.region : '',
        }),
    parties: dispute?.applicantPartiesList ?? [],
    applyContent: dispute?.applyContent ?? '',
    files: namedFiles(dispute?.files),
  }
}

export const risks = [
  { value: 3, text: '低' },
  { value: 2, text: '中' },
  { value: 1, text: '高' },
]

/**
 * An entry is false when its field is filled, otherwise the message to show. Text of mere spaces
 * counts as missing for `applyContent`, but not for `address`.
 */
export const missingFields = (form: DisputeForm) => ({
  parties: !form.parties.length && '请添加纠纷当事人',
  address: !form.address && '请选择位置',
  happenGridName: !form.happenGridName && '请选择纠纷发生地所属网格',
  typeName: !form.typeName && '请选择纠纷类型',
  applyContent: !form.applyContent.trim() && '请填写纠纷基本情况',
})

/** The stored title, made anew where it names parties and they, or the type, are others by now. */
export function titleOf({ parties, type, typeName }: DisputeForm, dispute?: DisputeDetail) {
  // A new dispute has no earlier parties, so the result is the empty name.
  const { name = '', applicantPartiesList: before = [], type: known } = dispute ?? {}
  // Whoever was taken out and added again, with another number, stands last and is the same.
  const people = (all: Party[]) => String(all.map((party) => party.name).sort())
  // Sorting works on the fresh array from `map`, so the form keeps its order; 甲, 乙 and 乙, 甲
  // compare as equal.
  const isSame = people(parties) === people(before) && type === known?.innerId
  // A title without any of the earlier names was not built from them and stays, whatever has
  // changed.
  if (isSame || !before.some((party) => name.includes(party.name))) return name
  // Parties 甲 and 乙 with the type 邻里纠纷 give 甲与乙邻里纠纷.
  return parties.map((party) => party.name).join('与') + typeName
}

/** The user, as records name him. */
export const contact = () => ({ name: me.name, mobile: me.account })

/** The dispute as it is sent. */
export const dossierOf = (
  { parties, files, ...told }: DisputeForm,
  more: Partial<DisputeDraft>,
): DisputeDraft => ({
  id: '',
  name: '',
  linkman: '',
  mobile: '',
  level: '04',
  sourceType: '',
  mapType: 3,
  operatorName: '',
  operatorMobile: '',
  operatorNobile: '',
  riskLevelDesc: '',
  ...causeOf('', []),
  respondentIdList: [],
  responsiblePersonVOS: [],
  ...told,
  applicantIdList: [...new Set(parties.map(({ id }) => id))],
  files: idsOf(files),
  ...more,
})

/** Why a dispute could not be settled, with its attachments. */
export function causeOf(failureResolveCause: string, files: StoredFile[]) {
  // Ids 7 and 9 become "7,9"; without files the text is empty, which is how `dossierOf` gets its
  // blanks.
  const ids = (kind: FileKind) => idsOf(files, kind).join(',')
  return {
    failureResolveCause,
    failureResolveCauseImages: ids('picture'),
    failureResolveCauseVideos: ids('video'),
    failureResolveCauseAudios: ids('sound'),
  }
}
export const causeFilesOf = (dispute: DisputeDetail) => [
  ...allOfKind('picture', dispute.failureResolveCauseImageList),
  ...allOfKind('video', dispute.failureResolveCauseVideoList),
  ...allOfKind('sound', dispute.failureResolveCauseAudioList),
]

export const partyNames = (parties: Party[]) => parties.map(({ name }) => name).join('')

export const mediateSuccess = (told: Partial<MediateSuccess> = {}): MediateSuccess => ({
  address: '',
  agreementContent: '',
  agreemnetDate: '',
  amount: '',
  disputesInfoId: '',
  files: [],
  finishDate: '',
  limitDate: '',
  mediateDate: '',
  mediateOrg: '',
  mediatePeople: '',
  mediateResult: '',
  operationNodeId: '',
  participant: '',
  parties: '',
  partiesRespondent: '',
  performAdd: '',
  performTypeValue: '',
  performTypeValueDesc: '',
  performTypeValues: [],
  recorder: '',
  result: '',
  transformSituation: '',
  ...told,
})

/**
 * `IntakeEnvelope` requires a success and a failure record together, so a call without arguments
 * supplies the one that did not happen.
 */
export const mediateFail = (told: Partial<MediateFail> = {}): MediateFail => ({
  address: '',
  disputesInfoId: '',
  files: [],
  mediateDate: '',
  mediateResult: '',
  operationNodeId: '',
  participant: '',
  parties: '',
  partiesRespondent: '',
  recorder: '',
  responsiblePersonVOS: [],
  result: '',
  ...told,
})

/** The centre that gets what somebody reports up. */
export const reportButton = () =>
  ({ prefecture: '上报州综治中心', county: '上报县市综治中心', township: '上报乡镇综治中心' })[me.tier]
