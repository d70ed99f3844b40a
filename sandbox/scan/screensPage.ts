/*
 * Renders a page with the names of those who have signed in and with QR codes to scan: one per
 * system and one personal code. Each load opens new screens, so their codes differ from those of
 * the load before, while sign-ins on earlier codes stay listed.
 */
import { toString } from 'qrcode'
import { encrypt } from '@/backend/ciphers'
import { escaped, page } from '../accounts/demoPages'
import { residents } from '../prefecture/residents'
import { userByAccount } from '../prefecture/users'
import { openScreen, screens, systems } from './screens'

/** Other screens with their codes, for trying the scanner with a phone or a picture of them. */
export const screensPage = page('/sandbox/screens', async (world) => {
  const names = Object.keys(systems) as (keyof typeof systems)[]
  const signedIn = [...screens(world).values()].flatMap(({ system, user }) =>
    user ? `<li>${escaped(user)} 登录了${systems[system].title}` : [],
  )
  // Takes a resident with a grid and a mobile number under which no account exists yet. At least
  // one must remain, since the name and identity number are read below.
  const newcomer = [...residents(world).values()].find(
    ({ gridId, mobile }) => gridId && mobile && !userByAccount(world, mobile),
  )!
  const texts: [caption: string, text: string][] = [
    ...names.map((name): [string, string] => [`登录${systems[name].title}`, openScreen(world, name)]),
    [`${newcomer.name}的个人码`, encrypt(JSON.stringify({ idCard: newcomer.idCard }))],
  ]
  // Drawing is asynchronous, so these are promises; `Promise.all` waits for them and keeps the
  // order of `texts`.
  const codes = texts.map(
    async ([caption, text]) =>
      `<figure><figcaption>${escaped(caption)}</figcaption>${await toString(text, { type: 'svg', width: 220 })}</figure>`,
  )
  return `<style>body { font: 15px/2 sans-serif; text-align: center } figure { display: inline-block }</style>
    <p>在手机上扫码登录；刷新可见结果。<ul>${signedIn.join('')}</ul>${(await Promise.all(codes)).join('')}`
})
