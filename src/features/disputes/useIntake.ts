import { needed, type ReplyEnvelope } from '@/backend/envelope'
import { asPartOf, tryOf } from '@/backend/sendings'
import {
  goBack,
  isBackOn,
  packed,
  pageBelow,
  replacePage,
  topPage,
  unpacked,
  usePage,
  type Page,
} from '@/kit/pages'
import { differing, fieldsOf, fill, isLong, isSame } from '@/ui/changes'
import { hasMoved } from '@/ui/hasMoved'
import type { Part } from '@/ui/submission'
import { OTHER_WORDS, useSubmit, type SubmitOptions } from '@/ui/useSubmit'
import { draftOf, handDown, keepDraft } from '@/ui/keptDrafts'
import { endSending, forgetDraft, freezeDraft } from '@/ui/openForms'
import { disputesApi } from './api'
import { causeFilesOf, causeOf, formOf } from './intake'
import type { DisputeDraft, IntakeEnvelope } from './records'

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

/** What a form and the stored dispute tell alike. */
const facts = ['address', 'type', 'riskLevel', 'happenGridId', 'applyContent'] as const

/** Whether the stored dispute says what is told now, and not only what an earlier try did. */
async function isStored(id: string, { opType, disputesInfoVO: told, ...outcome }: IntakeEnvelope) {
  const dispute = await detailOf(id)
  const { mediateRecord } = await needed(disputesApi.getDisputesInfoRelation({ eventId: id }))
  const stored = fieldsOf(formOf(dispute))
  const cause = fieldsOf(causeOf(dispute.failureResolveCause, causeFilesOf(dispute)))
  const isSaid = (value: unknown, name: string) => isSame(JSON.stringify(value), stored[name]!)
  const { result, mediateDate, address } = outcome.mediateFailVO
  const mediation = [outcome.mediateSuccessVO.result, result, mediateDate, address].filter(Boolean)
  // Photos of an agreement may stand among those of the dispute.
  const photos = [told.files, [...told.files, ...outcome.mediateSuccessVO.files]]
  const isTold = (record: object) =>
    mediation.every((text) => JSON.stringify(record).includes(JSON.stringify(text)))
  return (
    isSaid(told.applicantIdList, 'parties') &&
    photos.some((files) => isSaid(files, 'files')) &&
    facts.every((name) => isSaid(told[name], name)) &&
    (!told.failureResolveCause || !Object.keys(differing(cause, fieldsOf(told))).length) &&
    (!mediation.length || Boolean(mediateRecord?.some(isTold))) &&
    // One that was reported up may have gone on to 2, and a mediation stays in it.
    (opType === '3' || Math.min(dispute.status, 1) === outcomes[opType].status)
  )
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
  /** What the form below says, and the dispute does not, though it is over. */
  let unsaid: string[] = []

  /** Its place may have been found, or found better, since the form below was left. */
  function located(dispute: DisputeDraft): DisputeDraft {
    const { typed, found } = draftOf(intake)?.texts[''] ?? {}
    const form = fill({}, { ...found, ...typed }) as Partial<DisputeDraft>
    const { address, coordinate, regionCode, regionName } = { ...dispute, ...form }
    return { ...dispute, address: address || dispute.address, coordinate, regionCode, regionName }
  }

  function envelope(): IntakeEnvelope {
    const outcome = told()
    return { ...outcome, disputesInfoVO: located(outcome.disputesInfoVO) }
  }

  /** A dispute is registered and ended once, yet each mediation stands in it. */
  function isOtherMediation() {
    const { told: tried = [], mayBeStored = false } = draftOf(intake)?.sending ?? {}
    const own = envelope()
    const isMediation = (one: string) => unpacked<IntakeEnvelope>(one)!.opType === '3'
    return own.opType === '3' && mayBeStored && !tried.includes(packed(own)) && tried.some(isMediation)
  }

  async function send(part: Part): Promise<ReplyEnvelope> {
    const own = envelope()
    const earlier = draftOf(intake)?.sending
    const { key, time } = earlier ?? draftOf(page)!.sending!
    // The form below is as unheard as this page, and remembers what may not have arrived.
    const tried = earlier?.told ?? []
    const others = tried.filter((one) => one !== packed(own))
    keepDraft(intake, { sending: { ...earlier, key, time, told: [...others, packed(own)] } })
    freezeDraft(intake)
    keepDraft(page, { sending: { ...draftOf(page)!.sending, key, time } })
    sentText = written()
    id = own.disputesInfoVO.id

    function store({ disputesInfoVO, ...outcome }: IntakeEnvelope, first?: string) {
      const envelope = { disputesInfoVO: { ...disputesInfoVO, id }, ...outcome }
      return part(() =>
        asPartOf(tryOf({ key, time }, first), () => disputesApi.saveDisputesTemporary(envelope)),
      )
    }
    /** The reply may be that of another try: what the dispute does not say yet is then told to it. */
    async function register(envelope: IntakeEnvelope) {
      const reply = await store(envelope, 'dispute')
      if (reply.code !== 0) return reply
      id = reply.data?.id ?? id
      const isSure = !id || tried.every((one) => one === packed(envelope))
      return isSure || (await isStored(id, envelope)) ? reply : store(envelope)
    }

    // A dispute does not end without its mediation.
    const mediation = tried
      .map((one) => unpacked<IntakeEnvelope>(one)!)
      .findLast(({ opType }) => opType === '3')
    const isMediated = own.opType !== '3' && mediation && (await register(mediation)).code === 0
    const reply = await (isMediated ? store(own) : register(own))
    // A first try that is refused leaves nothing to wait for.
    if (reply.code !== 0 && !earlier) endSending(intake)
    return reply
  }

  /** The form below goes on with a dispute that is still open, and ends with any other. */
  async function follow(isOpen: boolean) {
    if (!isOpen) ended.add(intake)
    const isBack = await isBackOn(intake)
    if (isOpen && ended.has(intake)) return
    // Whoever did not wait may have written more: that goes out with what he does next.
    if (written() !== sentText) return
    if (isBack && isOpen) {
      replacePage('/disputesResolvePlatform/resolveReport/index', { id })
      handDown(intake, topPage()!)
    }
    forgetDraft(intake)
    if (isBack && !isOpen) goBack()
  }

  return useSubmit({
    ...options,
    mask: '提交中',
    question: () => isOtherMediation() && OTHER_WORDS,
    send,
    success: () => outcomes[told().opType].success,
    // A reload would bring the page back with the dispute to store.
    pause: 0,
    stored: () => follow(told().opType === '3'),
    then: () => goBack(),
    async isOver() {
      if (!id) return false
      const dispute = await detailOf(id)
      if (!hasMoved(dispute.status, outcomes[3].status)) return false
      const { applyContent } = told().disputesInfoVO
      unsaid = [applyContent].filter((text) => isLong(text) && text !== formOf(dispute).applyContent)
      void follow(false)
      return true
    },
    alsoLost: () => unsaid,
  })
}
