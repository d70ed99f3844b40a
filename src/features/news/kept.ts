import { asReply, type ReplyEnvelope } from '@/backend/envelope'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** Published documents that were read on this phone, by what was asked, the newest last. */
    readBefore: [question: string, answer: unknown][]
  }
}

const MOST = 30
/** Longer ones would take the room of everything else that the phone keeps. */
const LONGEST = 20_000

/** Milliseconds after which the answer of the last time will do: a line that leads nowhere may be silent for a minute. */
const PATIENCE = 5000

/** Asks for something that is published for everybody; without a signal the answer of the last time counts. */
export async function keptReply<Data>(question: string, ask: () => Promise<ReplyEnvelope<Data>>) {
  const known = storage.get('readBefore')?.find(([asked]) => asked === question)
  async function read() {
    const reply = await ask()
    const others = (storage.get('readBefore') ?? []).filter(([asked]) => asked !== question)
    if (reply.code === 0 && JSON.stringify(reply).length < LONGEST)
      storage.set('readBefore', [...others, [question, reply.data] as [string, unknown]].slice(-MOST))
    return reply
  }
  if (!known) return read()
  const former = asReply(known[1] as Data)
  const late = new Promise<typeof former>((resolve) => setTimeout(resolve, PATIENCE, former))
  return Promise.race([read().catch(() => former), late])
}
