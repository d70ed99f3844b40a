import dayjs from 'dayjs'
import { ref } from 'vue'

const read = () => dayjs().format('YYYY-MM-DD')
const known = ref(read())
setInterval(() => (known.value = read()), 10_000)

/** The present day. What a page derives from it follows past midnight, in an app that stays open. */
export const today = () => known.value && read()
