import type { StoredFile } from '@/backend/records'
import { exchangedFiles } from '@/ui/fileKinds'
import type { StepRow } from '@/ui/steps'

/** What goes along with a step, a reminder or an application. */
export const attachments: StepRow<{ files: StoredFile[] }> = {
  kind: 'files',
  field: 'files',
  label: '相关附件',
  kinds: ['picture', 'document'],
  megabytes: 30,
  accept: exchangedFiles,
  store: 'tobacco',
}
