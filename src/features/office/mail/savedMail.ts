import dayjs from 'dayjs'
import { me } from '@/backend/me'
import { actionSheet, modal, showToast } from '@/kit/dialogs'
import { uuid } from '@/kit/device'
import { goBack, onBackPress, usePage } from '@/kit/pages'
import { table } from '@/kit/tables'
import { hasDraft } from '@/ui/drafts'
import type { NamedId } from '../records'

/** The mail that a user has put aside on this phone; there is one at most. */
interface SavedMail {
  id: string
  userId: string
  receiveUserName: string
  receiveUserIds: string
  title: string
  content: string
  /** "1" until the user takes it up again. */
  useStatus: '1' | ''
  localTime: string
}
const rows = table<SavedMail>('last_mail_record_table', 'id', ['userId'])
const ownRow = async () => (await rows.where('userId', me.id))[0]

interface Form {
  title: string
  content: string
  receivers: NamedId[]
}

async function save({ title, content, receivers }: Form) {
  await rows.put({
    id: (await ownRow())?.id ?? uuid(),
    userId: me.id,
    title,
    content,
    useStatus: '1',
    receiveUserName: receivers.map(({ name }) => name).join('、'),
    receiveUserIds: receivers.map(({ id }) => id).join(','),
    localTime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
  })
}

async function offer(form: Form) {
  const row = await ownRow()
  if (!row?.useStatus) return
  const isWanted = await modal({ content: '系统有您上次存储的邮件草稿，是否带入？', confirm: '带入' })
  if (!isWanted) return
  const names = row.receiveUserName.split('、')
  const ids = row.receiveUserIds.split(',').filter(Boolean)
  const receivers = ids.map((id, index) => ({ id, name: names[index]! }))
  Object.assign(form, { title: row.title, content: row.content, receivers })
  await rows.put({ ...row, useStatus: '' })
}

/** Offers the mail that the user put aside, and asks whoever leaves with a text whether to put this one aside. */
export function useSavedMail(form: Form, isSending: () => boolean) {
  // Whoever comes back to a mail he was writing, or passes one on, would lose it to the older one.
  // Without the phone's database there is nothing to offer.
  if (!hasDraft(usePage().page) && !form.title) offer(form).catch(console.warn)

  async function leave() {
    const choice = await actionSheet(['不保存草稿', '保存草稿'])
    if (choice === undefined) return
    try {
      if (choice === 1) await save(form)
      goBack()
    } catch {
      showToast('草稿保存失败，请重试')
    }
  }
  onBackPress(() => {
    const asks = !isSending() && Boolean(form.title || form.content)
    if (asks) void leave()
    return asks
  })
}
