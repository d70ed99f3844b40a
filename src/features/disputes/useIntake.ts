import { needed, RequestFailed, type ReplyEnvelope } from '@/backend/envelope'
import { asPartOf, currentSending } from '@/backend/sendings'
import { goBack, isBackOn, packed, pageBelow, replacePage, unpacked, usePage } from '@/kit/pages'
import type { Part } from '@/ui/sending'
import { useSubmit, type SubmitOptions } from '@/ui/useSubmit'
import { draftOf, forgetSending, keepSending, sendingOf } from '@/ui/written'
import { disputesApi } from './api'
import type { IntakeEnvelope } from './records'

const successes = {
  1: '本条矛盾纠纷办结归档成功！',
  2: '本条矛盾纠纷上报成功！',
  3: '本次调解记录保存成功！',
}
/** The state of a dispute that was archived, reported up, or only mediated. */
const states = { 1: 0, 2: 1, 3: -1 }

type Options<Field extends string> = Pick<SubmitOptions<Field, unknown>, 'check' | 'refusal'> & {
  /** The dispute, with what became of it. */
  told: () => IntakeEnvelope
}

const detailOf = (id: string) => needed(disputesApi.getDisputesDetail({ id }))

/** The texts that nobody wants to write in vain. */
const textsOf = ({ disputesInfoVO, mediateFailVO, mediateSuccessVO }: IntakeEnvelope) => [
  disputesInfoVO.applyContent,
  disputesInfoVO.failureResolveCause,
  mediateFailVO.result,
  mediateSuccessVO.result,
]

/** Whether the stored dispute has become what was told last, and says so, and not what an earlier try did. */
async function isStored(id: string, opType: IntakeEnvelope['opType'], texts: string[]) {
  const dispute = await detailOf(id)
  const related = texts.length && (await needed(disputesApi.getDisputesInfoRelation({ eventId: id })))
  const record = JSON.stringify([dispute, related])
  const isSaid = (text: string) => record.includes(JSON.stringify(text).slice(1, -1))
  return Math.min(dispute.status, 1) === states[opType] && texts.every(isSaid)
}

/**
 * Stores the dispute of the form below, which ends with that, or goes on with the stored one after a mediation.
 * Several pages can store it, yet it is registered once. A mediation that nobody has heard of goes out again before the
 * dispute is ended; of two ways to end it the later one counts, unless the first has arrived.
 */
export function useIntake<Field extends string>({ told, ...options }: Options<Field>) {
  const { page } = usePage()
  const intake = pageBelow(page)!
  const written = () => JSON.stringify(draftOf(intake)?.texts)
  let sentText: string | undefined
  let id = ''
  /** An earlier try has ended the dispute. */
  let isOver = false

  async function send(part: Part): Promise<ReplyEnvelope<{ id: string }>> {
    const own = told()
    id = own.disputesInfoVO.id
    const earlier = sendingOf(intake)
    const sending = { ...currentSending(), first: packed(own), ...earlier }
    const { key, time } = sending
    const first = unpacked<IntakeEnvelope>(sending.first)!
    const changed = sending.first === packed(own) ? [] : textsOf(own)
    const sent = first.opType === '3' && own.opType !== '3' ? first : own
    // The form below is as unheard as this page, until it goes on with the stored dispute.
    keepSending(intake, sending)
    keepSending(page, { key, time })
    sentText = written()
    const store = () => asPartOf(sending, () => disputesApi.saveDisputesTemporary(sent))
    const reply = await part(store).catch((error: unknown) => {
      if (!earlier && !(error instanceof RequestFailed && error.unheard)) keepSending(intake)
      throw error
    })
    if (reply.code !== 0) {
      keepSending(intake)
      return sent === own ? reply : part(() => send(part))
    }
    id = reply.data.id
    if (!earlier || (sent === own && (await isStored(id, own.opType, changed)))) return reply
    const known = { ...own, disputesInfoVO: { ...own.disputesInfoVO, id } }
    return part(() => asPartOf({ key, time }, () => disputesApi.saveDisputesTemporary(known)))
  }

  async function leave(follow: () => void, isOpen = false) {
    const isBack = await isBackOn(intake)
    // Whoever did not wait may have changed an open dispute: that goes out with what he does next.
    if (isOpen && isBack && written() && written() !== sentText) return
    const sending = sendingOf(intake)
    if (sending) forgetSending(sending)
    if (isBack) follow()
  }
  return useSubmit({
    ...options,
    mask: '提交中',
    send,
    success: () => successes[told().opType],
    // A reload would bring the page back with the dispute to store.
    pause: 0,
    async stored({ id }) {
      const goOn = () => replacePage('/disputesResolvePlatform/resolveReport/index', { id })
      await (told().opType === '3' ? leave(goOn, true) : leave(goBack))
    },
    then() {
      if (isOver) void leave(goBack)
      goBack()
    },
    isOver: async () => (isOver = Boolean(id) && (await detailOf(id)).status !== states[3]),
  })
}
