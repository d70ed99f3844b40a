import { computed } from 'vue'
import { dataOf } from '@/backend/envelope'
import { me } from '@/backend/me'
import { isMobile } from '@/ui/checks'
import type { Chosen, ChosenGrid } from '@/ui/steps'
import { useCorrection } from '@/ui/useCorrection'
import { useSubmit, type SubmitOptions } from '@/ui/useSubmit'
import { industryPlaceApi } from '../api'
import type { IndustryPlace } from '../records'

const unfilled: IndustryPlace = {
  id: '',
  name: '',
  legalPersonName: '',
  legalPersonMobile: '',
  contactName: '',
  contactMobile: '',
  type: '',
  gridId: '',
  gridName: '',
  address: '',
  focusOnDetaillId: '',
  focusOnDetaillName: '',
  coordinate: { lat: '', lng: '' },
  mapType: 2,
  sort: 0,
  evaluationLevel: null,
  izFocusOnIndustryPlace: 1,
}

/** The fields that are typed. */
const texts = ['name', 'legalPersonName', 'legalPersonMobile', 'contactName', 'contactMobile'] as const
type TextField = (typeof texts)[number]

interface PlaceFormOptions extends Pick<SubmitOptions<never, null>, 'success' | 'then'> {
  stored: IndustryPlace | undefined
  /** Every place has its grid, and phone numbers are mobile numbers. */
  strict: boolean
}

/** A new industry place, or a stored one that is changed. */
export function usePlaceForm({ stored, strict, ...outcome }: PlaceFormOptions) {
  /** Whoever works for a grid records its places. */
  const ownGrid = me.grid
  const begin = (stored?: IndustryPlace): IndustryPlace =>
    stored
      ? { ...stored, izFocusOnIndustryPlace: stored.izFocusOnIndustryPlace ?? 1 }
      : { ...unfilled, ...(ownGrid && { gridId: ownGrid.id, gridName: ownGrid.name }) }
  const place = useCorrection(stored, begin, () => industryPlaceApi.getEnterpriseDetail({ id: stored!.id }))
  const isKeyPlace = computed(() => place.izFocusOnIndustryPlace === 0)

  function setGrid({ id, name, region, regionCode }: Chosen & Partial<ChosenGrid>) {
    Object.assign(place, { gridId: id, gridName: name })
    // The backend writes the grid's region into the record, which is no news then.
    if (stored) Object.assign(place, { region, regionCode })
  }
  /** A new place is numbered after those that the user's organisation has as a grid. */
  const others = () => industryPlaceApi.getEnterpriseList({ gridId: me.org!.id, page: 1, limit: 1 })
  const early = stored ? undefined : dataOf(others())

  const missing = (field: TextField) => (place[field] ? undefined : '请填写')
  const wrong = (field: TextField) =>
    strict && field.endsWith('Mobile') && place[field] && !isMobile(place[field])
      ? '手机号码不正确'
      : undefined

  const form = useSubmit<string, null>({
    check: () => ({
      ...Object.fromEntries(texts.map((field) => [field, missing(field) ?? wrong(field)])),
      type: !place.type && '请选择',
      grid: strict && !place.gridName && '请选择',
      address: !place.address && '请选择',
      category: isKeyPlace.value && !place.focusOnDetaillName && '请选择',
    }),
    incomplete: '请填写必填内容',
    mask: '提交中...',
    async send(part) {
      if (stored) return industryPlaceApi.editEnterprise(place)
      // A backend that can't tell them holds up nobody.
      const found = (await early) ?? (await dataOf(others()))
      return part(() => industryPlaceApi.addEnterprise({ ...place, sort: (found?.totalElements ?? 0) + 1 }))
    },
    refusal: '添加失败:',
    ...outcome,
  })

  return { place, isKeyPlace, ownGrid, setGrid, missing, wrong, ...form }
}
