import { computed, ref, type Ref } from 'vue'
import { findAddress, type FoundAddress } from '@/backend/map'
import { onShow, pick, resumePick, usePage } from '@/kit/pages'
import { currentPosition, isRough, type PointSystem } from '@/kit/position'
import { newestOnly } from '@/kit/turns'
import { fillIn } from './drafts'
import { lookUp } from './lookUps'

/** A recorded position; both parts are empty until one is known. */
export interface Coordinate {
  lat: number | ''
  lng: number | ''
}

/** The fields of a form that a place fills. */
interface PlaceFields {
  address: Ref<string | undefined>
  coordinate: Ref<Coordinate | undefined>
  regionCode?: Ref<string | undefined>
  regionName?: Ref<string | undefined>
}

export interface PlaceOptions {
  /** Starts with the phone's position, unless the form has a place already. */
  locates?: boolean | undefined
  /** How the phone's position is recorded. Places chosen on the map are always GCJ-02. */
  system?: PointSystem | undefined
  /** The address of a place chosen on the map: as the map service words it, as chosen, or that with the place's name. */
  chosen?: 'worded' | 'kept' | 'named' | undefined
}

const NO_ADDRESS = '暂时查不到这里的地址'

/** A form's place: the phone's position with its address, until the user chooses another one on the map. */
export function usePlace(
  { address, coordinate, regionCode, regionName }: PlaceFields,
  { locates = true, system = 'WGS-84', chosen = 'worded' }: PlaceOptions = {},
) {
  const { page } = usePage()
  const locating = ref(false)
  /** Why there is no address, or only a `vague` one. */
  const problem = ref('')
  const vague = ref<string>()
  /** A place chosen meanwhile makes older answers void. */
  const takeTurn = newestOnly()
  /** By its user: then it is no position of his phone, also while it has no address. */
  let isChosen = false

  function take(found: FoundAddress, withAddress: boolean) {
    if (withAddress && found.address) address.value = found.address
    if (regionCode) regionCode.value = found.regionCode
    if (regionName) regionName.value = found.regionName
  }

  /** The place where the phone is, or was when there was no signal to tell its address. */
  async function locate() {
    const isNewest = takeTurn()
    const before = address.value
    const { lat = '', lng = '' } = coordinate.value ?? {}
    fillIn(page, () => (coordinate.value = { lat, lng }))
    problem.value = ''
    locating.value = true
    try {
      const here = lat && lng ? { lat, lng } : await currentPosition(system)
      if (!isNewest()) return
      fillIn(page, () => (coordinate.value = here))
      const found = await findAddress(here, system)
      if (!isNewest()) return
      // What is written last reaches a form that is on its way, so it has to be the whole place.
      if (found)
        fillIn(page, () => {
          coordinate.value = here
          take(found, address.value === before)
        })
      vague.value = found?.address
      problem.value = found ? (isRough(here) ? '定位不够准确' : '') : NO_ADDRESS
    } catch (error) {
      if (isNewest()) problem.value = (error as Error).message
    } finally {
      if (isNewest()) locating.value = false
    }
  }

  /** Lets the user choose a place on the map. */
  async function choosePlace() {
    const place = await pick('/map/xmap')
    if (!place) return
    isChosen = true
    const isNewest = takeTurn()
    const { latitude: lat, longitude: lng } = place
    locating.value = false
    problem.value = ''
    const text = chosen === 'named' ? place.address + place.name : place.address
    address.value = text
    coordinate.value = { lat, lng }
    if (regionCode) regionCode.value = ''
    if (regionName) regionName.value = ''
    await lookUp(page, async () => {
      const found = await findAddress({ lat, lng })
      if (!isNewest()) return
      if (found) {
        const isWorded = chosen === 'worded' && address.value === text
        fillIn(page, () => take(found, isWorded), { isAsked: true })
      } else if (!address.value) problem.value = NO_ADDRESS
    })
  }

  // Whoever has chosen a place doesn't wait for that of his phone.
  onShow(() => {
    if (locates && !isChosen && !address.value && !locating.value)
      void lookUp(page, locate, () => locating.value)
  })
  resumePick(choosePlace)
  /** What its user should know of the place, until he has chosen or written another one. */
  const hint = computed(() => (!address.value || address.value === vague.value) && problem.value)
  return { locating, problem, hint, choosePlace }
}
