import dayjs from 'dayjs'
import { ref, watch } from 'vue'
import { usePage } from './pages'

const read = () => dayjs().format('YYYY-MM-DD')
const known = ref(read())
setInterval(() => (known.value = read()), 10_000)

/** The present day. What is derived from it follows past midnight, in an app that stays open. */
export const today = () => known.value && read()

/** Runs when the user sees the page on another day than before. */
export function onNewDay(run: () => unknown) {
  const { page } = usePage()
  let day = today()
  watch(
    () => page.shown && today(),
    (now) => {
      if (!now || now === day) return
      day = now
      run()
    },
  )
}
