import { RequestFailed, type ReplyEnvelope } from '@/backend/envelope'
import { asPartOf, currentSending, keepSending, sendingFrom, waitingWith } from '@/backend/sendings'
import { goBack, isBackOn, packed, pageBelow, replacePage, unpacked, usePage } from '@/kit/pages'
import { forgetDraft } from '@/ui/drafts'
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
 * Several pages can store it, yet it is registered once: what nobody has heard of goes out again as it was, whichever
 * page comes second. After a mediation that page then adds its own to the stored dispute; one that is closed stays so.
 */
export function useIntake<Field extends string>({ told, ...options }: Options<Field>) {
  const intake = pageBelow(usePage().page)!
  let outcome: IntakeEnvelope['opType']

  async function send(part: Part): Promise<ReplyEnvelope<{ id: string }>> {
    const own = told()
    const earlier = sendingFrom(intake.id)
    const sending = { ...currentSending()!, first: packed(own), ...earlier }
    const first = unpacked<IntakeEnvelope>(sending.first)!
    const isOwn = sending.first === packed(own)
    // The form below is as unheard as this page, until it goes on with the stored dispute.
    keepSending(intake.id, sending)
    const store = () => asPartOf(sending, () => disputesApi.saveDisputesTemporary(first))
    const reply = await part(store).catch((error: unknown) => {
      if (!earlier?.first && !(error instanceof RequestFailed && error.unheard)) keepSending(intake.id)
      throw error
    })
    if (reply.code !== 0) {
      keepSending(intake.id)
      return isOwn ? reply : part(() => send(part))
    }
    outcome = first.opType
    if (isOwn || outcome !== '3') return reply
    outcome = own.opType
    const disputesInfoVO = { ...own.disputesInfoVO, id: reply.data.id }
    return part(() => disputesApi.saveDisputesTemporary({ ...own, disputesInfoVO }))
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
      for (const page of waitingWith(intake.id)) forgetDraft({ id: page })
      if (!isBack) return
      if (outcome === '3') replacePage('/disputesResolvePlatform/resolveReport/index', { id })
      else goBack()
    },
    then: () => goBack(),
  })
}
