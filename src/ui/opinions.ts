import type { ReplyEnvelope } from '@/backend/envelope'
import type { ReleasedTask, StepOpinion } from '@/backend/flowNode'
import type { SelectedUser, StoredFile } from '@/backend/records'
import type { SubmitOptions } from './useSubmit'

/** A task on its way to its receivers, in a form. `limit` is a day or a moment. */
export interface TaskFields {
  note: string
  users: SelectedUser[]
  limit: string
  files: StoredFile[]
}

type Sending<Body> = Omit<SubmitOptions<string, null>, 'send' | 'check'> & {
  send: (body: Body) => Promise<ReplyEnvelope<null>>
}
export type OpinionSending = Sending<StepOpinion>
export type TaskSending = Sending<ReleasedTask>
