import { playPath, refuse } from '../machinery/play'
import { sessionOf } from '../machinery/session'
import { DEMO_PASSWORD, isBorderOnly, userByAccount, userByRole, users } from '../prefecture/users'
import type { World } from '../machinery/world'
import { desk, messagingToken } from './desk'

/** Text as a page shows it, whatever it says. */
export const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** Pages of the sandbox itself, for people and scripts that look at the app. */
export const page = (
  path: string,
  body: (world: World, query: URLSearchParams) => string | Promise<string>,
) => ({
  ...playPath('publish', 'GET', '', async (request, _, { world }) => {
    const content = await body(world, new URL(request.url).searchParams)
    const html = `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><title>演示</title>${content}`
    return new Response(html, { headers: { 'Content-Type': 'text/html; charset=utf-8' } })
  }),
  path,
})

/**
 * Puts the session of a demo user into the browser and opens the app on the page behind "#". Whatever that page is given
 * comes by the browser's history, as from another page of the app, which takes no record from an address.
 */
const enter = page('/sandbox/enter', (world, query) => {
  const account = query.get('account')
  const user =
    (account ? userByAccount(world, account) : userByRole(world, 'xiangjizongzhizhongxin_06')) ??
    refuse('账号不存在')
  // Whoever enters as the same user does so on one phone: messaging ends the session of another.
  const known = sessionOf(world, user)
  const IMToken = known.IMToken && messagingToken(world, user)
  const session = { ...known, IMToken, installationId: `sandbox-${user.id}` }
  return `<script>
    localStorage.clear()
    for (const [key, value] of Object.entries(${JSON.stringify(session).replaceAll('<', '\\u003c')})) localStorage.setItem(key, JSON.stringify(value))
    const [path, query] = location.hash.slice(1).split(/[?](.*)/s)
    if (query) {
      const given = query.split('&').map((pair) => pair.split(/=(.*)/s).map((text) => decodeURIComponent(text)))
      const pages = [{ id: 1, path: '/pages/home/index2', query: {} }, { id: 2, path, query: Object.fromEntries(given) }]
      const user = '${user.account}'
      history.replaceState({ pages: pages.slice(0, 1), depth: 1, user }, '', '/#' + pages[0].path)
      history.pushState({ pages, depth: 2, user }, '', '/#' + path)
      location.reload()
    } else location.replace('/' + (location.hash || '${isBorderOnly(user) ? '#/strongBoderProtection/index' : ''}'))
  </script>`
})

/** Every demo account with the code it was last sent. */
const accounts = page('/sandbox/accounts', (world) => {
  const rows = [...users(world).values()].flatMap(({ account, name, demo }) => {
    const code = desk(world).codes.get(account)
    const hint = code && code.end > world.now() ? `，验证码 <b>${code.value}</b>` : ''
    return demo
      ? `<li><a href="/sandbox/enter?account=${account}">${account}</a> ${escaped(name)}，${demo}${hint}`
      : []
  })
  return `<meta name="viewport" content="width=device-width">
    <style>body { font: 15px/2 sans-serif; margin: 16px }</style>
    <p>密码都是 ${DEMO_PASSWORD}。点击账号即以该用户进入；短信验证码显示在账号之后，刷新可见。
    <ul>${rows.join('')}</ul>`
})

export const demoPages = [enter, accounts]
