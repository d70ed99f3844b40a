/*
 * Drives the report form in the app against a simulated backend whose replies can be made to fail,
 * then looks at what arrived there. One test takes a single report through a lost reply and a
 * failed sign-on; the other calls a reading API directly, without a form.
 */
import { screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, sentTo, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { loginApi } from '@/features/accounts/api'
import { levelApi } from '@/features/care/api'
import { workReportApi } from '@/features/news/api'
import { dialogs } from '@/kit/dialogs'
import { storage } from '@/kit/storage'
import { desk } from '@sandbox/accounts/desk'
import { needHelpPersons } from '@sandbox/care/records'

const FORM = '/pages/workInformation/addReport'
const { addWorkReport } = workReportApi

async function fillIn() {
  await write('请填写工作动态标题', '巡查')
  await write('请填写工作内容', '一切正常。')
}
async function sendInVain() {
  // A toast left from before could satisfy the search below, although this try has shown nothing
  // yet.
  dialogs.toast = ''
  await tap('提交')
  await screen.findByText(/不会重复提交/)
}
async function send() {
  await tap('提交')
  await screen.findByText(/^工作上报填报成功/)
}

test.each([
  ['is lost', {}],
  ['breaks off after its headers', { status: 200 }],
  ["is a gateway's, which gave up", { status: 504 }],
])(
  'what is stored while the reply %s is stored once, also when the sign-on fails in between',
  async (_, how) => {
    const { world, user } = openApp(FORM)
    await fillIn()
    trouble(world, addWorkReport, { unheard: true, ...how })
    await sendInVain()

    // The backend knows this phone, so the refused token leads to a sign-on by device, whose loss
    // ends the second try with the network message.
    desk(world).devices.set('phone-1', user.id)
    storage.set('deviceId', 'phone-1')
    storage.set('loginType', 'SMS')
    storage.set('token', 'refused')
    trouble(world, loginApi.deviceIdLogin, { lost: true })
    await tap('提交')
    await screen.findByText('网络连接失败，请检查网络后重试')
    await send()
    // The button was tapped three times, yet one report counts.
    expect(sentTo(world, addWorkReport)).toHaveLength(1)
  },
)

test('a record that is read by POST is the newest one, also when an earlier reply got lost', async () => {
  const { world } = openApp(FORM)
  const person = needHelpPersons(world)[0]!
  trouble(world, levelApi.viewNeedHelpResident, { unheard: true })
  await expect(levelApi.viewNeedHelpResident({ id: person.id })).rejects.toThrow()
  // The number changes between the two calls, so an answer kept from the first would show the old
  // one.
  person.mobile = '13900000009'
  expect((await levelApi.viewNeedHelpResident({ id: person.id })).data.mobile).toBe('13900000009')
})
