import { computed, nextTick, onScopeDispose, ref, watch, type Ref } from 'vue'
import { findAddress, type FoundAddress } from '@/backend/map'
import { formatAddress, onShow, pick, resumePick, usePage } from '@/kit/pages'
import { isRough, seekPosition, type Point, type PointSystem } from '@/kit/position'
import { storage } from '@/kit/storage'
import { PAUSE } from '@/kit/transfer'
import { newestOnly } from '@/kit/turns'
import { until } from '@/kit/until'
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
    /** The last place that the phone has brought into a form without knowing it exactly, and how far it may be off. */
    vaguePlace: { place: string; metres: number; time: number }
  }
}

/** Milliseconds after which its user may be elsewhere. */
const STAY = 600_000
/** Milliseconds that a better place is waited for before the form says that it is vague. */
const PATIENCE = 10_000
const NO_ADDRESS = '暂时查不到这里的地址'
const nowhere: FoundAddress = { address: '', regionCode: '', regionName: '', places: [] }

/** A form's place: the phone's position with its address, until the user chooses another one on the map. */
export function usePlace(
  { address, coordinate, regionCode, regionName }: PlaceFields,
  { locates = true, system = 'WGS-84', chosen = 'worded' }: PlaceOptions = {},
) {
  const { page } = usePage()
  /** Until the form has a first place with its address. */
  const locating = ref(false)
  const failure = ref('')
  /** How far the phone's place may be off. */
  const metres = ref(0)
  /** A better one was waited for. */
  const isLate = ref(false)
  /** Why there is no address, or only a vague one. */
  const problem = computed(
    () => failure.value || (isLate.value && isRough(metres.value) ? '定位不够准确' : ''),
  )
  /** The address as the phone's position has brought it: any other is its user's. */
  const told = ref<string>()
  /** Nothing comes between the letters of a user who writes an address. */
  const writing = ref(false)
  /** A place chosen meanwhile makes older answers void. */
  const takeTurn = newestOnly()
  /** By its user: then it is no position of his phone, also while it has no address. */
  let isChosen = false
  let stop: (() => void) | undefined
  onScopeDispose(() => {
    stop?.()
    takeTurn()
  })

  function take(found: FoundAddress, withAddress: boolean) {
    if (withAddress) address.value = found.address
    // Without an answer the county stays: also a vague place lies in it.
    if (!found.regionCode) return
    if (regionCode) regionCode.value = found.regionCode
    if (regionName) regionName.value = found.regionName
  }

  // The map would show the township's mast beside the village that its user has named.
  watch(address, () => {
    if (writing.value && isRough(metres.value)) fillIn(page, () => (coordinate.value = { lat: '', lng: '' }))
  })

  /** A record that is opened later may have been stored with the same place: there it stays. */
  const asText = (text = '') => JSON.stringify([formatAddress(page), text, coordinate.value])
  /** How many metres a place may be off that the phone found just before it closed the app, and when that was. */
  function leftVague() {
    const left = storage.get('vaguePlace')
    return left?.place === asText(address.value) && Date.now() - left.time < STAY ? left : undefined
  }

  /**
   * The place where the phone is, or was when there was no signal to tell its address. The first one counts at once, and
   * each better one takes its place.
   */
  function locate() {
    const isNewest = takeTurn()
    const { lat = '', lng = '' } = coordinate.value ?? {}
    const left = leftVague()
    let here: Point | undefined
    let time = 0
    let isAsking = false
    /** The address may be that of another village. */
    let isVague = isRough(left?.metres ?? 0)
    stop?.()
    fillIn(page, () => (coordinate.value = { lat, lng }))
    told.value = address.value
    failure.value = ''
    metres.value = 0
    isLate.value = false
    locating.value = true

    async function put(found?: FoundAddress) {
      const isUntouched = address.value === told.value
      // What is written last reaches a form that is on its way, so it has to be the whole place.
      fillIn(page, () => {
        if (isUntouched || !isRough(metres.value)) coordinate.value = here
        if (found) take(found, isUntouched)
      })
      // The form says by then what has become of it.
      await nextTick()
      if (!isNewest()) return
      if (isUntouched) told.value = address.value
      if (metres.value) storage.set('vaguePlace', { place: asText(told.value), metres: metres.value, time })
    }
    async function findAddresses() {
      let found: FoundAddress | undefined
      let asked: Point
      let isCut: boolean
      do {
        asked = here!
        const off = metres.value
        isCut = false
        found = await findAddress(asked, system, { cut: () => (isCut = true) })
        await until(() => !writing.value)
        if (!isNewest()) return
        if (!found && (!isVague || isRough(off))) continue
        await put(found ?? nowhere)
        isVague = isRough(off)
      } while (asked !== here)
      failure.value = found ? '' : NO_ADDRESS
      isAsking = locating.value = false
      // Like uploads, the address comes with the next signal; a phone in a pocket asks for none.
      if (isCut) setTimeout(() => void until(() => page.shown).then(lookAddressUp), PAUSE)
    }
    function lookAddressUp() {
      if (isAsking || !isNewest()) return
      isAsking = true
      void lookUp(page, findAddresses, isNewest)
    }
    function settle(point: Point, off: number, found = Date.now()) {
      if (here && off >= metres.value) return
      here = point
      time = found
      metres.value = off
      void put()
      lookAddressUp()
    }

    void lookUp(page, () => until(() => !locating.value))
    setTimeout(() => (isLate.value = isNewest()), PATIENCE)
    const known = lat && lng ? { lat, lng } : undefined
    if (known) settle(known, left?.metres ?? 0, left?.time)
    if (known && !left) return
    stop = seekPosition(
      system,
      settle,
      ({ message }) => {
        failure.value = message
        locating.value = false
      },
      known && left && { point: known, metres: left.metres, time: left.time },
    )
  }

  /** Lets the user choose a place on the map. */
  async function choosePlace() {
    const place = await pick('/map/xmap')
    if (!place) return
    isChosen = true
    const isNewest = takeTurn()
    const { latitude: lat, longitude: lng } = place
    stop?.()
    locating.value = false
    metres.value = 0
    const text = chosen === 'named' ? place.address + place.name : place.address
    address.value = text
    // The map service has been silent for a while by then: who knows the address writes it, and need not wait for more.
    failure.value = text ? '' : NO_ADDRESS
    coordinate.value = { lat, lng }
    if (regionCode) regionCode.value = ''
    if (regionName) regionName.value = ''
    await lookUp(page, async () => {
      const found = await findAddress({ lat, lng })
      await until(() => !writing.value)
      if (!isNewest() || !found) return
      // On a weak signal it may have been chosen before there were words for it.
      const isWorded = (chosen === 'worded' || !text) && address.value === text
      fillIn(page, () => take(found, isWorded), { isAsked: true })
      failure.value = ''
    })
  }

  /** What its user should know of the place, until he has chosen or written another one. */
  const hint = computed(() => (!address.value || address.value === told.value) && problem.value)
  // Whoever has chosen a place doesn't wait for that of his phone.
  onShow(() => {
    const isOpen = !address.value || (hint.value && failure.value) || (!stop && leftVague())
    if (locates && !isChosen && !locating.value && isOpen) locate()
  })
  resumePick(choosePlace)
  return { locating, problem, hint, writing, choosePlace }
}
