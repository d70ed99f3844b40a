import type { StoredFile } from '@/backend/records'
import type { WorkReport } from '../records'

/** The pictures and films of a report. */
export const attachmentsOf = ({ filesList, videoFilesList }: WorkReport): StoredFile[] => [
  ...(filesList ?? []).map(({ fileId, fileName }) => ({
    id: fileId,
    name: fileName,
    kind: 'picture' as const,
  })),
  ...(videoFilesList ?? []).map(({ fileId }) => ({ id: fileId, name: '', kind: 'video' as const })),
]
