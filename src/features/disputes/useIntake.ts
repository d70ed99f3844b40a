import { needed, RequestFailed, type ReplyEnvelope } from '@/backend/envelope'
import { asPartOf, currentSending } from '@/backend/sendings'
import { goBack, isBackOn, packed, pageBelow, replacePage, unpacked, usePage } from '@/kit/pages'
import { forgetSending, keepSending, sendingOf } from '@/ui/written'
import type { Part } from '@/ui/sending'
import { useSubmit, type SubmitOptions } from '@/ui/useSubmit'
import { disputesApi } from './api'
import type { IntakeEnvelope } from './records'

const successes = {
  1: '本条矛盾纠纷办结归档成功！',
  2: '本条矛盾纠纷上报成功！',
  3: '本次调解记录保存成功！',
}

type Options<Field extends string> = Pick<SubmitOptions<Field, unknown>, 'check' | 'refusal'> & {
  /** The dispute, with what became of it. */
  told: () => IntakeEnvelope
}

/**
 * Stores the dispute of the form below, which ends with that, or goes on with the stored one after a mediation.
 * Several pages can store it, yet it is registered once. A mediation that nobody has heard of goes out again before the
 * dispute goes on; of two ways to end it the later one counts, unless the first has arrived.
 */
export function useIntake<Field extends string>({ told, ...options }: Options<Field>) {
  const intake = pageBelow(usePage().page)!
  let outcome: IntakeEnvelope['opType']

  async function send(part: Part): Promise<ReplyEnvelope<{ id: string }>> {
    const own = told()
    const earlier = sendingOf(intake)
    const sending = { ...currentSending(), first: packed(own), ...earlier }
    const first = unpacked<IntakeEnvelope>(sending.first)!
    const isFirst = sending.first === packed(own)
    const sent = isFirst || first.opType !== '3' ? own : first
    // The form below is as unheard as this page, until it goes on with the stored dispute.
    keepSending(intake, sending)
    const store = () => asPartOf(sending, () => disputesApi.saveDisputesTemporary(sent), Boolean(earlier))
    const reply = await part(store).catch((error: unknown) => {
      if (!earlier && !(error instanceof RequestFailed && error.unheard)) keepSending(intake)
      throw error
    })
    if (reply.code !== 0) {
      keepSending(intake)
      return sent === own ? reply : part(() => send(part))
    }
    outcome = own.opType
    if (isFirst) return reply
    const { id } = reply.data
    if (sent === first)
      return part(() =>
        disputesApi.saveDisputesTemporary({ ...own, disputesInfoVO: { ...own.disputesInfoVO, id } }),
      )
    const { status } = await needed(disputesApi.getDisputesDetail({ id }))
    outcome = status === 0 ? '1' : status === 1 ? '2' : '3'
    return reply
  }

  return useSubmit({
    ...options,
    mask: '提交中',
    send,
    success: () => successes[outcome],
    // A reload would bring the page back with the dispute to store.
    pause: 0,
    async stored({ id }) {
      const isBack = await isBackOn(intake)
      const sending = sendingOf(intake)
      if (sending) forgetSending(sending)
      if (!isBack) return
      if (outcome === '3') replacePage('/disputesResolvePlatform/resolveReport/index', { id })
      else goBack()
    },
    then: () => goBack(),
  })
}
