import { needed, type ReplyEnvelope } from '@/backend/envelope'
import { asPartOf, tryOf } from '@/backend/sendings'
import { goBack, isBackOn, packed, pageBelow, replacePage, unpacked, usePage, type Page } from '@/kit/pages'
import { hasMoved } from '@/ui/hasMoved'
import type { Part } from '@/ui/sending'
import { useSubmit, type SubmitOptions } from '@/ui/useSubmit'
import { draftOf, forgetDraft, freezeDraft, keepDraft } from '@/ui/written'
import { disputesApi } from './api'
import type { IntakeEnvelope } from './records'

/** What becomes of a dispute that is archived, reported up, or only mediated. */
const outcomes = {
  1: { status: 0, success: '本条矛盾纠纷办结归档成功！' },
  2: { status: 1, success: '本条矛盾纠纷上报成功！' },
  3: { status: -1, success: '本次调解记录保存成功！' },
}

type Options<Field extends string> = Pick<SubmitOptions<Field, unknown>, 'check' | 'refusal'> & {
  /** The dispute, with what became of it. */
  told: () => IntakeEnvelope
}

const detailOf = (id: string) => needed(disputesApi.getDisputesDetail({ id }))

/** Whether the stored dispute says what is told now, and not only what an earlier try did. */
async function isStored(id: string, { opType, ...told }: IntakeEnvelope) {
  const dispute = await detailOf(id)
  const related = await needed(disputesApi.getDisputesInfoRelation({ eventId: id }))
  const record = JSON.stringify([dispute, related])
  const { applyContent, failureResolveCause } = told.disputesInfoVO
  const texts = [applyContent, failureResolveCause, told.mediateFailVO.result, told.mediateSuccessVO.result]
  const isSaid = (text: string) => !text || record.includes(JSON.stringify(text))
  // One that was reported up may have gone on to 2.
  return Math.min(dispute.status, 1) === outcomes[opType].status && texts.every(isSaid)
}

/** Forms whose dispute was archived or reported up: a mediation that is heard of later doesn't open it again. */
const ended = new WeakSet<Page>()

/**
 * Stores the dispute of the form below, which ends with that, or goes on with the stored one after a mediation.
 *
 * Several pages can store it, yet it is registered once: as long as nobody has heard of it, every try has the same key.
 * The backend stores what arrives first, and answers all others with the id of that dispute, by which they go on.
 */
export function useIntake<Field extends string>({ told, ...options }: Options<Field>) {
  const { page } = usePage()
  const intake = pageBelow(page)!
  const written = () => JSON.stringify(draftOf(intake)?.texts ?? {})
  let sentText = ''
  let id = ''

  async function send(part: Part): Promise<ReplyEnvelope> {
    const own = told()
    const isMediation = own.opType === '3'
    const earlier = draftOf(intake)?.sending
    const { key, time } = earlier ?? draftOf(page)!.sending!
    // The form below is as unheard as this page, and remembers the mediation that may not have arrived.
    const first = isMediation ? packed(own) : (earlier?.first ?? '')
    keepDraft(intake, { sending: { ...earlier, key, time, first } })
    freezeDraft(intake)
    keepDraft(page, { sending: { key, time } })
    sentText = written()
    id = own.disputesInfoVO.id

    function store({ disputesInfoVO, ...outcome }: IntakeEnvelope, first?: string) {
      const envelope = { disputesInfoVO: { ...disputesInfoVO, id }, ...outcome }
      return part(() =>
        asPartOf(tryOf({ key, time }, first), () => disputesApi.saveDisputesTemporary(envelope)),
      )
    }
    /** After an earlier try the reply may be that one's: what the dispute does not say yet is then told to it. */
    async function register(envelope: IntakeEnvelope) {
      const reply = await store(envelope, 'dispute')
      if (reply.code !== 0) return reply
      id = reply.data?.id ?? id
      return !earlier || !id || (await isStored(id, envelope)) ? reply : store(envelope)
    }

    // A dispute does not end without its mediation.
    const mediation = !isMediation && unpacked<IntakeEnvelope>(earlier?.first)
    const isMediated = mediation && (await register(mediation)).code === 0
    const reply = await (isMediated ? store(own) : register(own))
    // A first try that is refused leaves nothing to wait for.
    if (reply.code !== 0 && !earlier) keepDraft(intake, { sending: undefined })
    return reply
  }

  /** The form below goes on with a dispute that is still open, and ends with any other. */
  async function follow(isOpen: boolean) {
    if (!isOpen) ended.add(intake)
    const isBack = await isBackOn(intake)
    if (isOpen && ended.has(intake)) return
    // Whoever did not wait may have written more: that goes out with what he does next.
    if (written() !== sentText) return
    forgetDraft(intake)
    if (!isBack) return
    if (isOpen) replacePage('/disputesResolvePlatform/resolveReport/index', { id })
    else goBack()
  }

  return useSubmit({
    ...options,
    mask: '提交中',
    send,
    success: () => outcomes[told().opType].success,
    // A reload would bring the page back with the dispute to store.
    pause: 0,
    stored: () => follow(told().opType === '3'),
    then: () => goBack(),
    async isOver() {
      const isOver = Boolean(id) && hasMoved((await detailOf(id)).status, outcomes[3].status)
      if (isOver) void follow(false)
      return isOver
    },
  })
}
