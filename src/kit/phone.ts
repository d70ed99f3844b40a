import { copyAndTell } from './clipboard'
import { isInOtherApp } from './device'
import { modal, showToast } from './dialogs'
import { foreground } from './foreground'
import { openInApp } from './otherApps'

/** The numbers of a mobile phone, and of a place or a service, with what people put between their digits. */
const home = /(?:(?:\+|\b00|\b)86-*|\b)(?:1[3-9]\d-*\d{4}-*\d{4}|(?:0\d{2,3}|400)-*\d{3,4}-*\d{4})(?!\d)/
/** All its groups belong to one from abroad, but for a mobile number of the mainland behind it. */
const abroad = /(?:\+|\b00)(?!86)[1-9]\d{0,2}-*\d+(?:-+(?!1[3-9]\d{9}\b)\d+)*/
const long = new RegExp(`${abroad.source}|${home.source}|\\d{7,}`)
const short = /[\d+*#][\d*#-]{2,}/

/** Opens the phone's dialler with the first number of a text; the user makes the call, and adds an extension. */
export async function makePhoneCall(text: string) {
  const plain = text
    .replace(/[！-～]/g, (wide) => wide.normalize('NFKC'))
    .replace(/\p{Cf}/gu, '')
    .replace(/[\s().‐-―−]/g, '-')
  const [found] = long.exec(plain) ?? short.exec(plain) ?? ['']
  const digits = found.replaceAll('-', '')
  const number = digits.replace(/^(?:\+|00)?860?(?=\d{10})/, '+86').replace(/^00/, '+')
  if (!isInOtherApp()) return void (location.href = `tel:${number}`)
  if (await openInApp(`tel:${number}`)) return
  const question = { content: '这里无法拨打电话，请复制号码后拨打', confirm: '复制号码' }
  if (await modal({ ...question, while: () => foreground.value })) await copyAndTell(number, showToast)
}
