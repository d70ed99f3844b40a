import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import type { ReplyEnvelope } from '@/backend/envelope'
import { failureText } from '@/backend/envelope'
import { store } from '@/features/messaging'
import { showToast } from '@/kit/dialogs'
import { askAnew, seekPosition, type Point } from '@/kit/position'
import type { LocationRecord } from '../records'

const OFF_DUTY = 1

type Find = (place: Point, metres: number) => Promise<ReplyEnvelope<LocationRecord[]>>

/** Who is on duty within a radius around the user. */
export function useNearby(start: number, find: Find) {
  const radius = ref(start)
  const position = shallowRef<Point>()
  const found = shallowRef<LocationRecord[]>()

  async function ask() {
    const [place, metres] = [position.value, radius.value]
    if (!place) return
    const { code, desc, data } = await find(place, metres)
    // The radius may have changed since.
    if (place !== position.value || metres !== radius.value) return
    // Where colleagues went off duty is their own affair.
    if (code === 0) found.value = (data ?? []).filter(({ dutyStatus }) => dutyStatus !== OFF_DUTY)
    else showToast(desc)
  }
  const search = () => ask().catch((error) => showToast(failureText(error)))

  let stop = () => {}
  onScopeDispose(() => stop())

  return {
    radius,
    position,
    /** All but the user himself; nothing while that can't be told. */
    people: computed(() => found.value?.filter(({ tencentId }) => tencentId !== store.storeCurrentUserID)),
    search,
    /** Looks where the user is now, and who is there. */
    locate() {
      askAnew()
      stop()
      const look = (place: Point) => {
        position.value = place
        void search()
      }
      stop = seekPosition('GCJ-02', look, ({ message }) => showToast(message))
    },
  }
}
export type Nearby = ReturnType<typeof useNearby>
