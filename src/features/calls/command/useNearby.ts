import { computed, ref, shallowRef } from 'vue'
import type { ReplyEnvelope } from '@/backend/envelope'
import { failureText } from '@/backend/envelope'
import { store } from '@/features/messaging'
import { showToast } from '@/kit/dialogs'
import { currentPosition, NoPosition, type Point } from '@/kit/position'
import type { LocationRecord } from '../records'

type Find = (place: Point, metres: number) => Promise<ReplyEnvelope<LocationRecord[]>>

/** Who is on duty within a radius around the user. */
export function useNearby(start: number, find: Find) {
  const radius = ref(start)
  const position = shallowRef<Point>()
  const found = shallowRef<LocationRecord[]>()

  async function search() {
    const [place, metres] = [position.value, radius.value]
    if (!place) return
    const { code, desc, data } = await find(place, metres)
    // The radius may have changed since.
    if (place !== position.value || metres !== radius.value) return
    if (code === 0) found.value = data ?? []
    else showToast(desc)
  }
  const told = (run: () => Promise<unknown>) => () =>
    run().catch((error) => showToast(error instanceof NoPosition ? error.message : failureText(error)))

  return {
    radius,
    position,
    /** All but the user himself; nothing while that can't be told. */
    people: computed(() => found.value?.filter(({ tencentId }) => tencentId !== store.storeCurrentUserID)),
    search: told(search),
    /** Looks where the user is now, and who is there. */
    locate: told(async () => {
      const look = (place: Point) => {
        position.value = place
        return search()
      }
      await look(await currentPosition('GCJ-02', look))
    }),
  }
}
export type Nearby = ReturnType<typeof useNearby>
