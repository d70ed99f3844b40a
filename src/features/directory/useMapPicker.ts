import type { LeafletEvent, Marker } from 'leaflet'
import { onBeforeUnmount, onMounted, ref, shallowRef, watch, type Ref } from 'vue'
import { findAddress, findPlaces, type ChosenPlace } from '@/backend/map'
import { usePage } from '@/kit/pages'
import { askAnew, isRough, seekPosition, type Point } from '@/kit/position'
import { newestOnly } from '@/kit/turns'
import { createMap, mark } from '@/ui/map'

/** Pixels; a map that moved less still shows the same place. It glides by whole ones, from afar many metres each. */
const SAME_PLACE = 3

/** Milliseconds after which what lies under the pin can be chosen as it is: its address may come later, also to the form. */
const PATIENCE = 5000

/** What lies under the pin has no name of its own, and without the map service no address. */
const under = ({ lat, lng }: Point, address = ''): ChosenPlace => ({
  name: '',
  address,
  latitude: lat,
  longitude: lng,
})
async function around(pin: Point) {
  const found = await findAddress(pin, 'GCJ-02', { places: true })
  return [under(pin, found?.address), ...(found?.places ?? [])]
}

/** The map with a pin in its middle, and the places around the pin or those that the user searched. */
export function useMapPicker(frame: Ref<HTMLElement | undefined>) {
  const { toast } = usePage()
  const keywords = ref('')
  const places = shallowRef<ChosenPlace[]>([])
  const chosen = shallowRef<ChosenPlace>()
  const loading = ref(false)
  /** What an empty list says. */
  const note = ref('定位中...')
  /** The map still glides: what lies under the pin isn't known yet. */
  const moving = ref(false)
  let map: ReturnType<typeof createMap>
  let ownMark: Marker | undefined
  /** The place that the list stands for; none once the user has moved on before the list was there. */
  let shownFor: Point | undefined
  const takeTurn = newestOnly()
  /** The user has begun to look for a place: a late position does not take him away from it. */
  let inUse = false
  /** The pin stands somewhere. Where the map opens nobody is, so that it offers no place there. */
  let isPlaced = false
  /** It stands where the phone believes to be, which may be another village. */
  const isVague = ref(false)

  async function load(pin: Point = map.getCenter()) {
    const isNewest = takeTurn()
    shownFor = pin
    loading.value = true
    function offer(found: ChosenPlace[] = []) {
      if (!isNewest()) return
      loading.value = false
      places.value = found
      note.value = '没有找到地点'
      const [first] = found
      // Whoever has moved on isn't taken back.
      if (shownFor === pin) show(first)
      else chosen.value = first
    }
    const patience = keywords.value ? undefined : setTimeout(() => offer([under(pin)]), PATIENCE)
    const found = await (keywords.value ? findPlaces(keywords.value, pin) : around(pin))
    clearTimeout(patience)
    offer(found)
    if (!found && isNewest()) toast('搜索失败，请检查网络后重试')
  }

  /** A glide that this one cuts short ends on its way, which is no move. */
  const glideTo = (point: Point) => map.off('moveend', moved).panTo(point).on('moveend', moved)

  function show(place: ChosenPlace | undefined) {
    chosen.value = place
    if (!place) return
    isPlaced = true
    shownFor = { lat: place.latitude, lng: place.longitude }
    moving.value = false
    glideTo(shownFor)
  }

  /** Moving the map by hand ends a search, but not one that was begun while the map still glided. */
  let isByHand = false
  watch(keywords, (word) => word && (isByHand = false))
  function lookAround(pin?: Point) {
    isPlaced = true
    isVague.value = false
    if (isByHand) keywords.value = ''
    void load(pin)
  }

  const isThere = () =>
    shownFor && map.latLngToContainerPoint(shownFor).distanceTo(map.getSize().divideBy(2)) < SAME_PLACE
  function startMove({ type }: LeafletEvent) {
    inUse ||= isPlaced || type === 'dragstart'
    isByHand = moving.value = true
    // A second finger may come to the one that has moved the map.
    if (loading.value || !isThere()) shownFor = undefined
  }
  function moved() {
    moving.value = false
    if (!isThere()) lookAround()
  }

  function showOwn(here: Point, metres: number) {
    ownMark?.remove()
    ownMark = mark(here, 'map-here', 16).addTo(map)
    if (inUse) return
    glideTo(here)
    lookAround(here)
    isVague.value = isRough(metres)
  }
  let stop = () => {}
  function locate(tell?: (problem: string) => unknown) {
    inUse = false
    if (!isPlaced) note.value = '定位中...'
    stop()
    stop = seekPosition('GCJ-02', showOwn, ({ message }) => {
      if (!isPlaced) note.value = `${message}，请移动地图或搜索地点`
      tell?.(message)
    })
  }

  onMounted(() => {
    map = createMap(frame.value!)
    // Whoever looks closer stays with what lies under the pin.
    Object.assign(map.options, { touchZoom: 'center', doubleClickZoom: 'center', scrollWheelZoom: 'center' })
    // What little the pin is off the place grows with the map, and is no move.
    map.on('zoomend', () => shownFor && (shownFor = map.getCenter()))
    map.on('moveend', moved)
    map.on('dragstart zoomstart', startMove)
    shownFor = map.getCenter()
    locate()
  })
  onBeforeUnmount(() => {
    // What is still on its way finds no map to move.
    takeTurn()
    stop()
    map.remove()
  })

  return {
    keywords,
    places,
    chosen,
    loading,
    note,
    moving,
    isVague,
    search() {
      if (!isPlaced && !keywords.value) {
        takeTurn()
        loading.value = false
        return locate()
      }
      inUse = true
      isVague.value = false
      return load()
    },
    choose(place: ChosenPlace) {
      inUse = true
      isVague.value = false
      // What is still being looked up would take his choice away.
      takeTurn()
      loading.value = false
      show(place)
    },
    locate() {
      askAnew()
      isByHand = true
      locate(toast)
    },
  }
}
