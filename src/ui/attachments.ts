import type { StoredFile } from '@/backend/records'
import { fileKindOf, type FileKind } from './fileKinds'

/** Pictures may come without a name. */
export const filesOfKind = (files: StoredFile[], kind: FileKind) =>
  files.filter(({ name }) => (name ? fileKindOf(name) : 'picture') === kind)

/** The ids of attachments, of all or of one kind, as most records send them. */
export const idsOf = (files: StoredFile[], kind?: FileKind) =>
  (kind ? filesOfKind(files, kind) : files).map(({ id }) => id)
