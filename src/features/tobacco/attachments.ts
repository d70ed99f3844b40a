import type { StoredFile } from '@/backend/records'
import { exchangedFiles } from '@/ui/documentLimits'
import type { StepRow } from '@/ui/steps'

/** What goes along with a step, a reminder or an application. */
export const attachments: StepRow<{ files: StoredFile[] }> = {
  kind: 'files',
  field: 'files',
  label: '相关附件',
  kinds: ['picture', 'document'],
  get documents() {
    return exchangedFiles()
  },
  store: 'tobacco',
}
