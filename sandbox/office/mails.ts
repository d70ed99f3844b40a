/*
 * Keeps internal mails in memory, in two collections that all methods share: the list of mails and
 * the map of copies. Sending checks the form, then stores one mail and a copy for each receiver.
 * Methods that take an id first look the mail or copy up on behalf of the caller and refuse when
 * it does not concern him. Reading and deleting only set flags on the stored objects, and the two
 * boxes leave out what is flagged as deleted.
 */
import type {
  DocReplyRecord,
  PersonDoc,
  PersonDocReceive,
  PersonDocSend,
} from '@/features/office/mail/records'
import { documents } from '../files/documents'
import { findFile } from '../files/store'
import type { Caller } from '../machinery/flow'
import { organisations } from '../prefecture/organisations'
import { refuse } from '../machinery/play'
import { users } from '../prefecture/users'
import { timeText, type World } from '../machinery/world'

interface Copy {
  id: string
  mail: Mail
  userId: string
  isRead?: true
  deleted?: true
}
interface Mail extends PersonDoc {
  copies: Copy[]
  /** The mail that this one answers. */
  answers?: Mail
  /** Out of its sender's box. */
  deleted?: true
}

/**
 * Completes a partial form; reply flag 1 stands for a mail that answers nothing. Fields of the
 * form win over the defaults, even those set to undefined.
 */
export const sendingOf = (form: Partial<PersonDocSend>): PersonDocSend => ({
  sendUserName: '',
  title: '',
  content: '',
  fileIds: [],
  receiveUserIds: [],
  receiveUserName: '',
  replyFlag: 1,
  replyId: '',
  replyReceivedId: '',
  docLevel: '',
  docLevelCode: '',
  docType: '',
  docTypeCode: '',
  ...form,
})

const fileOf = (world: World, id: string) => ({
  id,
  name: documents[id]?.fileName ?? findFile(world, id)?.name ?? refuse('附件不存在'),
})

/**
 * Mails between users: each lies once in its sender's box and once with every receiver, who may throw his copy away
 * without anybody else missing his.
 */
export function createMailroom() {
  // In the order of sending. Nothing is ever taken out, so ids made from the length stay unique
  // and answers can still point to a deleted mail.
  const mails: Mail[] = []
  const copies = new Map<string, Copy>()

  // Takes off the inner links before a mail goes out: a mail and its copies refer to each other, a
  // circle that JSON cannot write. Copies thrown away still count as sent and, if unread, as
  // unsigned.
  const shown = ({ copies: all, answers: _, deleted: __, ...mail }: Mail): PersonDoc => ({
    ...mail,
    sendCount: all.length,
    unSignedCount: all.filter(({ isRead }) => !isRead).length,
  })
  /** What a receiver sees of a mail: how many others have read it concerns its sender alone. */
  const letter = (mail: Mail): PersonDoc => {
    const { sendCount: _, unSignedCount: __, ...rest } = shown(mail)
    return rest
  }
  const receipt = (world: World, { id, mail, userId, isRead }: Copy): PersonDocReceive => ({
    id,
    document: letter(mail),
    signedUserName: users(world).get(userId)!.name,
    ...(isRead
      ? { signedStatus: 0, signedStatusDesc: '已签收' }
      : { signedStatus: 1, signedStatusDesc: '未签收' }),
  })

  // Somebody else's copy is refused in the same words as one that does not exist.
  const copyOf = ({ user }: Caller, id: string) => {
    const copy = copies.get(id)
    return copy?.userId === user.id && !copy.deleted ? copy : refuse('邮件不存在或已删除')
  }
  const sentBy = ({ user }: Caller, id: string) => {
    const mail = mails.find((one) => one.id === id)
    return mail?.sendUserId === user.id && !mail.deleted ? mail : refuse('邮件不存在或已删除')
  }
  /** A mail that the caller has written or received, also when it has left his box: answers still refer to it. */
  const known = ({ user }: Caller, id: string) => {
    const mail = mails.find((one) => one.id === id)
    const concerns =
      mail && (mail.sendUserId === user.id || mail.copies.some(({ userId }) => userId === user.id))
    return concerns ? mail : refuse('邮件不存在或已删除')
  }

  return {
    send(who: Caller, { title, content, fileIds, receiveUserIds, ...form }: PersonDocSend) {
      const { world, user } = who
      if (!title.trim() || !content.trim()) refuse('请填写邮件主题和邮件内容')
      const receivers = [...new Set(receiveUserIds)]
      if (!receivers.length) refuse('请选择收件人')
      if (receivers.some((id) => !users(world).has(id))) refuse('收件人不存在')
      // Number lets both 0 and '0' mark an answer.
      const isAnswer = Number(form.replyFlag) === 0
      // Answering takes a copy that still lies in the caller's own box; the mail is then found
      // through that copy, and the id in the form must agree with it.
      const answered = isAnswer && copyOf(who, form.replyReceivedId).mail
      if (answered && answered.id !== form.replyId) refuse('原始邮件不存在')

      const time = timeText(world.now())
      // The checks rely on refuse to end the call. A missing attachment also ends it here, before
      // anything is stored.
      const mail: Mail = {
        id: `mail-${mails.length + 1}`,
        title,
        content,
        createdDate: time,
        sendTime: time,
        sendUserId: user.id,
        sendUserName: user.name,
        sendOrgName: organisations(world).get(user.current.orgId)!.name,
        files: fileIds.map((id) => fileOf(world, id)),
        copies: [],
        ...(answered && { answers: answered }),
      }
      for (const userId of receivers) {
        // Numbers run on across mails: if the first has three receivers, the copies of the second
        // begin at mail-copy-4.
        const copy = { id: `mail-copy-${copies.size + 1}`, mail, userId }
        mail.copies.push(copy)
        copies.set(copy.id, copy)
      }
      mails.push(mail)
      return mail
    },

    /** The newest first. */
    sent: ({ user }: Caller) =>
      mails
        .filter(({ sendUserId, deleted }) => sendUserId === user.id && !deleted)
        .map(shown)
        .reverse(),
    // A map yields its entries in the order of insertion, so the reversed list begins with the
    // newest. What is reversed is a new array, not the store.
    received: ({ world, user }: Caller) =>
      [...copies.values()]
        .filter(({ userId, deleted }) => userId === user.id && !deleted)
        .map((copy) => receipt(world, copy))
        .reverse(),

    view: (who: Caller, id: string) => letter(known(who, id)),
    // Opening does not mark the copy as read; that takes a separate call of read.
    open: (who: Caller, copyId: string) => receipt(who.world, copyOf(who, copyId)),
    receivers: (who: Caller, id: string) => known(who, id).copies.map((copy) => receipt(who.world, copy)),
    read: (who: Caller, copyId: string) => void (copyOf(who, copyId).isRead = true),

    /** What answers a mail of the caller's, the oldest first. */
    answersTo: (who: Caller, id: string): DocReplyRecord[] => {
      const mail = sentBy(who, id)
      // Compared as objects, which works because an answer holds the very mail from this list.
      return mails
        .filter(({ answers }) => answers === mail)
        .map((answer) => ({ historySendId: id, replaySendDocument: letter(answer) }))
    },
    // At most one entry: the id is that of the mail answered, the letter is the answer itself.
    answeredBy: (who: Caller, id: string): DocReplyRecord[] => {
      const mail = known(who, id)
      return mail.answers ? [{ historySendId: mail.answers.id, replaySendDocument: letter(mail) }] : []
    },

    throwAway: (who: Caller, copyId: string) => void (copyOf(who, copyId).deleted = true),
    removeSent: (who: Caller, id: string) => void (sentBy(who, id).deleted = true),

    /** To whom the caller has written, the most frequent first. */
    contacts({ world, user }: Caller) {
      const counts = new Map<string, number>()
      for (const { sendUserId, copies } of mails)
        if (sendUserId === user.id)
          for (const { userId } of copies) counts.set(userId, (counts.get(userId) ?? 0) + 1)
      // Sorting is stable, so people with equal counts stay in the order in which they first got a
      // mail.
      return [...counts]
        .sort(([, a], [, b]) => b - a)
        .slice(0, 20)
        .map(([id]) => users(world).get(id)!)
    },
  }
}
