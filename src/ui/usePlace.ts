import { computed, ref, type Ref } from 'vue'
import { findAddress, type FoundAddress } from '@/backend/map'
import { onShow, pick, resumePick, usePage } from '@/kit/pages'
import { currentPosition, isRough, type Point, type PointSystem } from '@/kit/position'
import { storage } from '@/kit/storage'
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

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The last place that the phone knew only roughly, as its form says it, and when that was. */
    vaguePlace: { place: string; time: number }
  }
}

/** Milliseconds after which its user may be elsewhere. */
const STAY = 600_000
const NO_ADDRESS = '暂时查不到这里的地址'

/** A form's place: the phone's position with its address, until the user chooses another one on the map. */
export function usePlace(
  { address, coordinate, regionCode, regionName }: PlaceFields,
  { locates = true, system = 'WGS-84', chosen = 'worded' }: PlaceOptions = {},
) {
  const { page } = usePage()
  const locating = ref(false)
  /** Why there is no address, or only a vague one. */
  const problem = ref('')
  /** The address as the phone's position has brought it: any other is its user's. */
  const told = ref<string>()
  /** A place chosen meanwhile makes older answers void. */
  const takeTurn = newestOnly()
  /** The phone has closed the app before it knew its place any better. */
  function isLeftVague() {
    const { place, time = 0 } = storage.get('vaguePlace') ?? {}
    const isSame = place === JSON.stringify([address.value, coordinate.value])
    return told.value === undefined && isSame && Date.now() - time < STAY
  }

  /** By its user: then it is no position of his phone, also while it has no address. */
  let isChosen = false

  function take(found: FoundAddress, withAddress: boolean) {
    if (withAddress && found.address) address.value = found.address
    if (regionCode) regionCode.value = found.regionCode
    if (regionName) regionName.value = found.regionName
  }

  /** The place where the phone is, or was when there was no signal to tell its address. */
  async function locate() {
    let isNewest = takeTurn()
    const { lat = '', lng = '' } = coordinate.value ?? {}
    const isKnown = lat && lng && !isLeftVague()
    fillIn(page, () => (coordinate.value = { lat, lng }))
    told.value = address.value
    problem.value = ''
    locating.value = true
    /** Tells what is wrong with the place. */
    async function settle(here: Point) {
      if (!isNewest()) return
      // A better position makes the address of the first one void.
      const isMine = (isNewest = takeTurn())
      fillIn(page, () => (coordinate.value = here))
      const found = await findAddress(here, system)
      if (!isMine()) return
      // What is written last reaches a form that is on its way, so it has to be the whole place.
      if (found)
        fillIn(page, () => {
          coordinate.value = here
          take(found, address.value === told.value)
        })
      told.value = found?.address || told.value
      const place = JSON.stringify([told.value, here])
      if (isRough(here)) storage.set('vaguePlace', { place, time: Date.now() })
      return found ? isRough(here) && '定位不够准确' : NO_ADDRESS
    }
    try {
      const here = isKnown ? { lat, lng } : await currentPosition(system, settle)
      const flaw = await settle(here)
      if (flaw) problem.value = flaw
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
    if (locates && !isChosen && (!address.value || isLeftVague()) && !locating.value)
      void lookUp(page, locate, () => locating.value)
  })
  resumePick(choosePlace)
  /** What its user should know of the place, until he has chosen or written another one. */
  const hint = computed(() => (!address.value || address.value === told.value) && problem.value)
  return { locating, problem, hint, choosePlace }
}
