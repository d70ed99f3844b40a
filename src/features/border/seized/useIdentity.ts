import type { Reactive } from 'vue'
import { modal } from '@/kit/dialogs'
import type { StoredFile } from '@/backend/records'
import { openPage, usePage } from '@/kit/pages'
import { identityNumber, isIdCard } from '@/ui/checks'
import { fillIn } from '@/ui/drafts'
import { lookUp } from '@/ui/lookUps'
import type { Chosen, StepOption } from '@/ui/steps'
import { useIdCardScan } from '@/ui/useIdCardScan'
import { dropUploads } from '@/ui/useUploads'
import { isAsSent } from '@/ui/openForms'
import { borderDictApi, borderOcrApi, seizedPersonApi } from '../api'
import { provinceOf } from '../provinces'

/** The digits of an identity number that tell where somebody was registered first. */
const AREA = 4

interface Identity {
  name: string
  ryIdCard: string
  ryMobile: string
  nation: StepOption | undefined
  household: Chosen | undefined
  pictures: StoredFile[]
}
const nobody = (): Identity => ({
  name: '',
  ryIdCard: '',
  ryMobile: '',
  nation: undefined,
  household: undefined,
  pictures: [],
})

/** A digit that was misread or mistyped makes nobody else. */
const isSomebodyElse = (idCard: string, before: string) =>
  [...before].filter((sign, at) => sign !== idCard[at]).length > 2

/** What an identity number tells of its person. Answers count only while the number still stands in the form. */
export function useIdentity(form: Reactive<Identity>) {
  const { page } = usePage()
  /** The last whole number that stood here. */
  let whole = isIdCard(form.ryIdCard) ? form.ryIdCard : ''
  /** What was read from a card. */
  let read: { name?: string | null; nation?: string | null } = {}
  /** Whoever has been entered before is not entered again. */
  async function findEntered(idCard: string) {
    const reply = await lookUp(page, () =>
      seizedPersonApi.queryVerifyPersonList({ filter: idCard }).catch(() => undefined),
    )
    if (reply?.code !== 0 || !reply.data.totalElements || form.ryIdCard !== idCard) return
    // It may be this very entry by now.
    if (isAsSent(page)) return
    // Whoever comes next has a telephone number and pictures of his own.
    Object.assign(form, nobody())
    dropUploads(page)
    whole = ''
    const wantsToSee = await modal({
      title: '提示',
      content: '系统中已有该人员信息，请勿重复录入',
      confirm: '查看信息',
      cancel: '知道了',
    })
    const { id = '' } = reply.data.content[0] ?? {}
    if (wantsToSee) openPage('/strongBoderProtection/verifyPerson/submit/viewModel', { id })
  }

  async function findHousehold(idCard: string) {
    const regionCode = idCard.slice(0, AREA)
    const reply = await borderDictApi.getAreaListByRegionName({ regionCode }).catch(() => undefined)
    const region = reply?.code === 0 ? reply.data?.[0] : undefined
    // Whoever has chosen one, or read it from a card, knows better.
    if (!region || form.ryIdCard !== idCard || form.household?.id) return
    const household = { id: region.id, name: provinceOf(idCard) + region.shortName }
    fillIn(page, () => (form.household = household), { isAsked: true })
  }
  // The app may have been closed before it was found.
  if (isIdCard(form.ryIdCard)) void lookUp(page, () => findHousehold(form.ryIdCard))

  function write(text: string) {
    const idCard = identityNumber(text)
    form.ryIdCard = idCard
    if (!isIdCard(idCard)) return
    // Somebody from elsewhere has another one, also where it was chosen or read from a card.
    if (!idCard.startsWith(whole.slice(0, AREA))) form.household = undefined
    if (isSomebodyElse(idCard, whole)) {
      if (form.name === read.name) form.name = ''
      if (form.nation?.text === read.nation) form.nation = undefined
    }
    whole = idCard
    void findEntered(idCard)
    void lookUp(page, () => findHousehold(idCard))
  }

  const scan = useIdCardScan(borderOcrApi.baiDuOCRByRXM, () => form.ryIdCard, { store: 'border' })
  async function photograph() {
    const card = await scan()
    if (!card) return
    // What a card doesn't tell stays as it was chosen, unless that was for somebody else.
    if (form.ryIdCard && form.ryIdCard !== identityNumber(card.idCard))
      Object.assign(form, { name: '', nation: undefined, household: undefined })
    write(card.idCard)
    const region = card.hjRegion || card.hj
    if (card.name) form.name = card.name
    if (card.nationValue) form.nation = { value: card.nation ?? '', text: card.nationValue }
    read = { name: card.name, nation: card.nationValue }
    if (region) form.household = { id: card.hjRegionCode ?? '', name: region }
  }

  return { write, photograph }
}
