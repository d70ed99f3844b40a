import type { StoredFile } from '@/backend/records'
import { fileKindOf, type FileKind } from './fileKinds'

/** Pictures may come without a name. */
export const kindOf = ({ kind, name }: StoredFile): FileKind => kind ?? (name ? fileKindOf(name) : 'picture')

export const filesOfKind = (files: StoredFile[], kind: FileKind) =>
  files.filter((file) => kindOf(file) === kind)

/** The files of a list that holds one kind alone, whatever they are called. */
export const allOfKind = (kind: FileKind, files: StoredFile[] | undefined): StoredFile[] =>
  (files ?? []).map(({ id, name }) => ({ id, name, kind }))

/** The ids of attachments, of all or of one kind, as most records send them. */
export const idsOf = (files: StoredFile[], kind?: FileKind) =>
  (kind ? filesOfKind(files, kind) : files).map(({ id }) => id)
