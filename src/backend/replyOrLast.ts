import { storage } from '@/kit/storage'
import { isTrouble, type ReplyEnvelope } from './envelope'
import { nowOrLast } from './readOnce'

// An earlier release kept such replies in the storage, where they take room from everything else.
storage.clear((key) => key !== 'readBefore')

/**
 * The reply to a question, or that of the last time where no backend answers. What is refused, such as a document that was
 * withdrawn, is refused. Nobody puts a late reply in the place of the old one, so it has more time than a choice.
 */
export const replyOrLast = <Data>(question: string, reply: Promise<ReplyEnvelope<Data>>) =>
  nowOrLast(
    question,
    reply.then((given) => (isTrouble(given.code) ? undefined : given)),
    5000,
    ({ code }) => code !== 0,
  ).catch(() => reply)
