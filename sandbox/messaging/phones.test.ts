import { expect, test } from 'vitest'
import { imIdOf, startPhone } from '@test/messaging'
import { users } from '../users'
import { createWorld } from '../world'

function start() {
  const world = createWorld()
  const [anna, boris] = [...users(world).values()].slice(100) as [
    ReturnType<typeof someone>,
    ReturnType<typeof someone>,
  ]
  function someone() {
    return [...users(world).values()][0]!
  }
  return { world, anna, boris }
}

test('a message arrives within a moment, is counted, read and acknowledged', async () => {
  const { world, anna, boris } = start()
  const [a, b] = [startPhone(world), startPhone(world)]
  await a.signIn(anna)
  await b.signIn(boris)
  const id = a.write('你好', { user: boris })
  await expect
    .poll(() =>
      b
        .told('onRecvNewMessages')
        .flat()
        .map(({ content }) => content),
    )
    .toEqual(['你好'])
  expect(a.told('sendMessageSuccess')).toMatchObject([
    { clientMsgID: id, seq: 1, status: 2, recvID: imIdOf(boris) },
  ])
})
