import dayjs from 'dayjs'
import { me } from '@/backend/me'
import type { StoredFile } from '@/backend/records'
import { actionSheet, modal, showToast } from '@/kit/dialogs'
import { uuid } from '@/kit/device'
import { goBack, onBackPress, usePage } from '@/kit/pages'
import { table } from '@/kit/tables'
import { hasDraft, losesDraft } from '@/ui/keptDrafts'
import type { NamedId } from '../records'

/** The mail that a user has put aside on this phone; there is one at most. */
interface SavedMail {
  id: string
  userId: string
  receiveUserName: string
  receiveUserIds: string
  title: string
  content: string
  /** Mails that were put aside by an older app have none of these; somebody's unit stands only here. */
  files?: StoredFile[]
  receivers?: NamedId[]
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
  files: StoredFile[]
}

async function save({ title, content, receivers, files }: Form) {
  await rows.put({
    id: (await ownRow())?.id ?? uuid(),
    userId: me.id,
    title,
    content,
    files: files.map(({ id, name }) => ({ id, name })),
    receivers: receivers.map((one) => ({ ...one })),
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
  const known = ids.map((id, index) => ({ id, name: names[index]! }))
  const { title, content, files = [], receivers = known } = row
  Object.assign(form, { title, content, files, receivers })
  await rows.put({ ...row, useStatus: '' })
}

/** Offers the mail that the user put aside, and asks whoever leaves with a text whether to put this one aside. */
export function useSavedMail(form: Form) {
  const { page, hasUploads, hasFailures } = usePage()
  // Whoever comes back to a mail he was writing, or passes one on, would lose it to the older one.
  // Without the phone's database there is nothing to offer.
  if (!hasDraft(page) && !form.title) offer(form).catch(console.warn)

  async function leave() {
    const choice = await actionSheet(['不保存草稿', '保存草稿'])
    if (choice === undefined) return
    if (choice === 1 && (hasUploads() || hasFailures()))
      return showToast('有附件还没有上传成功，请稍候、重试或移除后再保存')
    try {
      if (choice === 1) await save(form)
      goBack()
    } catch {
      showToast('草稿保存失败，请重试')
    }
  }
  onBackPress(() => {
    // A mail that is only passed on has a text, but nothing of the user's.
    const asks = losesDraft(page) && Boolean(form.title || form.content)
    if (asks) void leave()
    return asks
  })
}
