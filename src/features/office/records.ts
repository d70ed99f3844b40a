import type { FileWord } from '@/ui/fileKinds'

export interface NamedId {
  id: string
  name: string
}

/** A file of a document. Forms send all fields, lists need the first two. */
export interface DocFile {
  fileId: string
  fileName: string
  id?: string
  name?: string
  fileType?: FileWord
}

/** An official document on its way from one organisation to others. */
export interface OfficialDoc {
  id: string
  /** Given by the backend; may be empty. */
  docNo?: string
  /** What its number begins with, "岚政发" for instance. */
  docNoPrefix: string
  title: string
  typeCode: string
  typeName: string
  briefContent: string
  createdDate: string
  /** Who wrote it, and where. */
  userName: string
  orgName: string
  /** Those who get it, one by one and as a text. */
  targetOrgs?: NamedId[]
  targetOrgNames: string
  /** The leader who signs it off, and what he said: 1 agreed, 2 refused, nothing until then. */
  signUserId: string
  signUserName: string
  signStatus?: number | null
  signStatusDesc?: string
  signDate?: string
  signContent?: string
  /** The file of his signature. */
  signImage?: string
  /** "3" sent, "4" archived. */
  docStatus: string
  /** The body, and other attachments. */
  zwFile: DocFile[]
  fjFile: DocFile[]
  /** What the receivers did, the oldest first. */
  swHisList?: DocHistoryEntry[]
}

/** Names as they are shown; documents carry them with commas. */
export const listedNames = (names: string | undefined) => names?.replaceAll(',', '、')
/** Who gets it. */
export const receiversOf = ({ targetOrgNames }: OfficialDoc) => listedNames(targetOrgNames)

/** The steps of a document by the code of a record that is open; one that is done has 1000 more. */
export const steps = { signOut: 1101, signIn: 1201, handle: 1202, read: 1203 } as const
export type OpenStatus = (typeof steps)[keyof typeof steps]
export const doneStatus = (open: OpenStatus) => open + 1000

/** What one organisation or one user has to do with a document. */
export interface DocHandleRecord {
  id: string
  recordStatus: number
  recordStatusDesc: string
  /** 1 while the receiver may archive what he has signed. */
  archiveStatus?: number
  /** The organisation that has to act, or for which somebody acts. */
  toOrgId?: string
  officialDoc: OfficialDoc
  swHisList?: DocHistoryEntry[]
}

/** Something a receiver did. */
export interface DocHistoryEntry {
  id: string
  opOrgId: string
  opOrgName: string
  opUserName: string
  createdDate: string
  handleContent: string
  /** The file of his signature, where he signed. */
  signImage?: string
  /** To whom he gave it to read, and to handle. */
  copyNames?: string
  transferNames?: string
}

/** How far one receiver of a document is. */
export interface DocOrgSignState {
  id: string
  toOrgId: string
  toOrgName: string
  recordStatus: number
  recordStatusDesc: string
  handleTime?: string
  handleContent?: string
}

export type FlowType = 'FW' | 'SW'
export interface DocArchiveEntry {
  id: string
  flowType: FlowType
  /** When and by whom it was archived. */
  createdDate: string
  opUserName: string
  officialDoc: OfficialDoc
}

/** A document as it is sent; without an id it is a new one. */
export interface FwDocForm {
  id: string
  title: string
  docNoPrefix: string
  typeCode: string
  typeName: string
  briefContent: string
  signUserId: string
  signUserName: string
  targetOrgs: NamedId[]
  targetOrgsName: string
  zwFile: DocFile[]
  fjFile: DocFile[]
}

/** What every step sends along: the document, the record, and what was written. */
export interface SwConfirmForm {
  docId: string
  recordId: string
  handleContent: string
}
export interface FwSignForm extends SwConfirmForm {
  signStatus: number
  signImage: string
}
export interface SwSignForm extends SwConfirmForm {
  signImage: string
  transferUsers: NamedId[]
  transferUsersName: string
  copyUsers: NamedId[]
  copyUsersName: string
}

export interface ArchiveOpForm {
  docId: string
  flowType: FlowType
  /** Of an incoming document. */
  recordId: string
}

/** Kinds of documents, in the order of their codes. */
export const docTypes = [
  ...['请示', '报告', '意见', '函', '通知', '纪要', '议案', '命令'],
  ...['决定', '公告', '通告', '通报', '批复', '决议', '公报'],
].map((text, index) => ({ value: String(index + 1).padStart(2, '0'), text }))

declare module '@/kit/pages/pick' {
  interface PickerAnswers {
    '/office/documentFlow/components/selectQPUser': NamedId[]
    '/office/documentFlow/components/selectZBUser': NamedId[]
    '/office/documentFlow/components/selectCSUser': NamedId[]
  }
}
