/*
 * Turns the records of the legal advice service into what the pages show, and picked files back
 * into what the service takes. A list that the service leaves out becomes an empty one, so callers
 * can loop without checking. A conversation keeps the replies of workers and of the public and
 * drops other kinds; `own` depends on the side that reads it.
 */
import { needed } from '@/backend/envelope'
import type { StoredFile } from '@/backend/records'
import { me } from '@/backend/me'
import type { StepOption } from '@/ui/steps'
import { publicLegalAdviceApi } from './api'
import type { Portrait } from './portrait'
import type { AdviceRecord, LegalUser, ReplyRecord, SentFile } from './records'

/** The service reads files by their ids, and takes them with their names. */
export const filesOf = (files: { fileId: string }[] | null | undefined): StoredFile[] =>
  (files ?? []).map(({ fileId }) => ({ id: fileId, name: '' }))
export const sentFiles = (files: StoredFile[]): SentFile[] =>
  files.map(({ id, name }) => ({ fileId: id, fileName: name }))

/** What questions are about; the code is stored, the text shown. */
export async function questionTypes(): Promise<StepOption[]> {
  const items = await needed(publicLegalAdviceApi.queryDictItem({ dictCode: 'advisory_type' }))
  // Without items the choice is empty instead of failing.
  return (items ?? []).map(({ itemText, itemValue }) => ({ text: itemText, value: itemValue }))
}

/**
 * `as const` keeps the four words as literal types in a fixed order; a new order would change what
 * a position stands for.
 */
export const tones = ['plain', 'brand', 'good', 'bad'] as const
/**
 * Only 0 and 1 count as open: the comparison is strict, so any other status, or none, is closed.
 */
export const isOpen = ({ status }: AdviceRecord) => status === 0 || status === 1

/** Whom a question waits for. */
export const askedOf = ({ orgName, userName }: AdviceRecord) =>
  orgName ? [orgName, userName].filter(Boolean).join('-') : '暂无咨询机构回复'

/** The conversation as one of its sides reads it. */
export const entriesOf = (
  { replyRecordList }: AdviceRecord,
  side: ReplyRecord['replyUserType'],
  lawyer: Portrait | undefined,
) =>
  (replyRecordList ?? [])
    .filter(({ replyUserType }) => replyUserType === 'worker' || replyUserType === 'public')
    .map(({ id, replyUserType, orgName, userName, name, createdDate, content, filesList }) => ({
      id,
      own: replyUserType === side,
      name:
        replyUserType === 'worker'
          ? [orgName, userName].filter(Boolean).join('-')
          : name || (side === 'public' ? me.name : ''),
      face: replyUserType === 'worker' && userName === lawyer?.name ? lawyer?.url : undefined,
      time: createdDate,
      content,
      files: filesOf(filesList),
    }))

/**
 * Only the texts are kept; a user without skills gives an empty list.
 */
export const skillsOf = ({ skillDictItem }: LegalUser) =>
  (skillDictItem ?? []).map(({ itemText }) => itemText)
