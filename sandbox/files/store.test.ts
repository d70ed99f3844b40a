/*
 * Checks that uploads beyond the store's room push out the oldest first.
 */
import { expect, test } from 'vitest'
import { createWorld } from '../machinery/world'
import { findFile, storeFile } from './store'

test('the oldest files of users go before the memory is full', async () => {
  const world = createWorld()
  const film = { name: 'film.mp4', type: 'video/mp4', arrayBuffer: async () => new ArrayBuffer(120_000_000) }
  const ids = []
  for (let sent = 0; sent < 3; sent++) ids.push(await storeFile(world, film as File))
  // Three make 360 million bytes against 300 million; without the first, 240 million remain.
  expect(ids.map((id) => Boolean(findFile(world, id)))).toEqual([false, true, true])
})
