import type { StoredFile } from '@/backend/records'
import type { NamedId } from '../records'

/** A mail as it was sent; one exists however many receive it. */
export interface PersonDoc {
  id: string
  title: string
  /** Plain text. */
  content: string
  createdDate: string
  sendTime: string
  sendUserId: string
  sendUserName: string
  sendOrgName: string
  files: StoredFile[]
  /** In the list of sent mails: how many receive it, and how many of them have not read it. */
  sendCount?: number
  unSignedCount?: number
}

/** One receiver's copy of a mail. Its id is another one than the mail's. */
export interface PersonDocReceive {
  id: string
  /** 0 read, 1 unread. */
  signedStatus: 0 | 1
  signedStatusDesc: string
  signedUserName: string
  document: PersonDoc
}

/** What ties an answer to its mail. */
export interface DocReplyRecord {
  /** The mail that was answered. */
  historySendId: string
  replaySendDocument?: PersonDoc | null
}

/** A mail on its way out. */
export interface PersonDocSend {
  sendUserName: string
  title: string
  content: string
  fileIds: string[]
  receiveUserIds: string[]
  receiveUserName: string
  /** 1 a new or a forwarded mail, 0 an answer. */
  replyFlag: 0 | 1
  /** Of an answer: the mail, and the copy that its writer has of it. */
  replyId: string
  replyReceivedId: string
  docLevel: ''
  docLevelCode: ''
  docType: ''
  docTypeCode: ''
}

/** Somebody the user often writes to. */
export interface FrequentContact {
  userId: string
  userName: string
  mobile?: string
  avatarUrl?: string
}

declare module '@/kit/pages/pick' {
  interface PickerAnswers {
    '/office/email/components/addressee': NamedId[]
  }
}
