import { chromium } from 'playwright-core'
import { findChromium } from './programs.mjs'

/**
 * Takes a picture of a page at phone size from a running `npm run dev` or `npm start`:
 * `node scripts/look.mjs http://localhost:8080 "/pages/my/changePassword" page.png [account]`
 */
const [origin, address, picture, account = ''] = process.argv.slice(2)
const browser = await chromium.launch({ executablePath: findChromium() })
const page = await browser.newPage({
  viewport: { width: 390, height: 844 },
  deviceScaleFactor: 2,
  timezoneId: 'Asia/Shanghai',
})
page.on('console', (message) => ['error', 'warning'].includes(message.type()) && console.log(message.text()))
page.on('pageerror', (error) => console.log(error))
await page.goto(`${origin}/sandbox/enter?account=${account}#${address}`)
await page.waitForLoadState('networkidle')
await page.waitForTimeout(300)
await page.screenshot({ path: picture })
await browser.close()
