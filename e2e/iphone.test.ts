/*
 * Goes a few ways through the app on an iPhone: signing in, reporting an event, writing in a group
 * and opening a page whose files get lost. The helpers that takeIPhone returns do the tapping,
 * typing and finding, and the tests run only if WEBKIT is set in the environment. The last test
 * puts a small proxy between phone and app, which loses files until it is told otherwise.
 */
import { createServer, request } from 'node:http'
import { resolve } from 'node:path'
import { inject, onTestFinished, test } from 'vitest'
import { freePort } from './freePort'
import { takeIPhone } from './iphone/iphone'

test.skipIf(!process.env.WEBKIT)(
  'on an iPhone a grid member signs in, reports an event with a picture, and mentions somebody in a group',
  async () => {
    const { tap, type, find, open, choose } = await takeIPhone(inject('origin'))
    await tap('密码登录')
    await type('请输入手机号', '13800050002')
    await type('请输入密码', 'Lanjiang@2026')
    await tap('密码登录')
    await tap('确定')
    await tap('定期认证登录')
    await tap('确定')
    await find('首页')

    await open('/grassrootsGovernance/eventReport/report/Index')
    await type('请填写基本情况', '两名摊主动手，一人擦伤')
    await tap('请选择事件类型')
    await tap('治安隐患')
    await type('请选择位置', '王家湾村集市')
    // The path is taken from the working directory, so the tests have to be started where public
    // lies.
    await choose('图片(3M内)', resolve('public/icons/icon-192.png'))
    await find('图片1')
    await tap('上报乡镇综治中心')
    await find('案事件已上报到乡镇综治中心，等待综治中心主任研判')

    await open('/pages/conversation/conversationList/index')
    await tap('平安建设工作群')
    // The @ at the end is what calls up the members to choose from.
    await type('消息', '请@')
    await tap('吴海燕')
    await tap('确认')
    await tap('发送')
    await find('请@吴海燕')
  },
)

test.skipIf(!process.env.WEBKIT)(
  'on an iPhone a message goes or its chat is left amid a word, and the next one can be written at once',
  async () => {
    const { tap, type, find, touch, compose, swipe } = await takeIPhone(
      `${inject('origin')}/sandbox/enter?account=13800030006#/pages/conversation/conversationList/index`,
    )
    await tap('平安建设工作群')
    await type('消息', '明天')
    await compose('ok')
    await find('明天ok')
    // The word is still being composed when the message goes. The next one is then begun without
    // another tap on the field, so the focus has to stay there.
    await touch('发送')
    await compose('hao')
    await find('hao')
    // Leaves the chat amid a word. On the return hao must still be there, with the new text behind
    // it.
    await swipe()
    await tap('平安建设工作群')
    await type('消息', '，')
    await compose('ni')
    await find('hao，ni')
  },
)

test.skipIf(!process.env.WEBKIT)(
  'on an iPhone a page opens by itself once its lost files can be had',
  async () => {
    let isWeak = true
    const line = createServer((asked, reply) => {
      const path = asked.url!
      // Cutting the connection gives the phone no HTTP answer at all, as a weak signal would.
      // Other requests are handed on with their method and headers.
      if (isWeak && path.startsWith('/assets/grids-')) return void asked.socket.destroy()
      const { method, headers } = asked
      const onward = request(inject('origin') + path, { method, headers }, (answer) => {
        reply.writeHead(answer.statusCode!, answer.headers)
        answer.pipe(reply)
      })
      // An error event that nobody listens to would end the whole process, so a failed request
      // just breaks off the phone's reply.
      asked.pipe(onward.on('error', () => reply.destroy()))
    })
    const port = await freePort()
    line.listen(port)
    // close by itself waits for open connections to end, so those that the phone keeps alive are
    // cut as well.
    onTestFinished(() => void line.close().closeAllConnections())

    const { find, open } = await takeIPhone(`http://localhost:${port}/sandbox/enter`)
    await find('首页')
    await open('/grassrootsGovernance/gridManagement/grid/index')
    await find('重新加载')
    // Nothing taps 重新加载 after this: the page has to try again by itself.
    isWeak = false
    await find('网格责任人')
  },
)
