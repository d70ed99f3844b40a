/**
 * Backends and colleagues reckon in China's time, while phones at the border take their zone from a mast abroad. So every
 * date of the app is in that zone, whoever makes or reads it: `new Date`, `dayjs`, the pickers.
 */
const AHEAD = 8 * 3_600_000
const ZONE = 'Asia/Shanghai'

const Native = Date
const methods = Native.prototype as unknown as Record<string, (this: Date, ...args: unknown[]) => unknown>

for (const name of Object.getOwnPropertyNames(methods)) {
  const method = methods[name]!
  if (name.startsWith('toLocale'))
    methods[name] = function (locale, options) {
      return method.call(this, locale, { timeZone: ZONE, ...(options as object) })
    }
  const [, verb, part] = /^(get|set)UTC(.+)/.exec(name) ?? []
  if (!verb) continue
  methods[verb + part] = function (...args) {
    const result = method.apply(new Native(this.getTime() + AHEAD), args) as number
    return verb === 'get' ? result : this.setTime(result - AHEAD)
  }
}
methods.getTimezoneOffset = () => -AHEAD / 60_000

const { parse } = Native
/** Like "2026-12-30 08:00:00", which names no zone. */
const MOMENT = /^(\d{4}-\d\d-\d\d)[T ](\d\d:\d\d(:\d\d(\.\d+)?)?)$/
Native.parse = (text) => parse(text.replace(MOMENT, '$1T$2+08:00'))

globalThis.Date = new Proxy(Native, {
  construct(_, args, target) {
    const [first] = args as [unknown]
    if (args.length > 1) args = [Native.UTC(...(args as [number, number])) - AHEAD]
    else if (typeof first === 'string') args = [Native.parse(first)]
    return Reflect.construct(Native, args, target) as Date
  },
})
Native.prototype.constructor = Date

export {}
