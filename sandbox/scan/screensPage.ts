import { toString } from 'qrcode'
import { escaped, page } from '../accounts/demoPages'
import { openScreen, screens, systems } from './screens'

/** Other screens with their codes, for trying the scanner with a phone or a picture of them. */
export const screensPage = page('/sandbox/screens', async (world) => {
  const names = Object.keys(systems) as (keyof typeof systems)[]
  const signedIn = [...screens(world).values()].flatMap(({ system, user }) =>
    user ? `<li>${escaped(user)} 登录了${systems[system].title}` : [],
  )
  const codes = names.map(async (system) => {
    const code = await toString(openScreen(world, system), { type: 'svg', width: 220 })
    return `<figure><figcaption>登录${systems[system].title}</figcaption>${code}</figure>`
  })
  return `<style>body { font: 15px/2 sans-serif; text-align: center } figure { display: inline-block }</style>
    <p>在手机上扫码登录；刷新可见结果。<ul>${signedIn.join('')}</ul>${(await Promise.all(codes)).join('')}`
})
