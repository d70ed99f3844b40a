/*
 * Mounts the avatar with different props and reads back the name it draws, or the picture in its
 * place. The name is taken from a data attribute, and a face without one counts as an empty text.
 */
import { fireEvent, render } from '@testing-library/vue'
import { expect, test } from 'vitest'
import MyAvatar from './MyAvatar.vue'

const nameIn = (face: Element) => face.querySelector<HTMLElement>('[data-name]')?.dataset.name ?? ''

test.each([
  [{ desc: '欧阳明' }, '阳明'],
  [{ desc: '李' }, '李'],
  [{}, '未知'],
  [{ isGroup: true, desc: '巡逻群' }, ''],
  [{ isNotify: true, src: '/x.jpg' }, ''],
  [{ src: 'ic_avatar_03', desc: '李' }, ''],
])('an avatar of %j reads %j', (props, text) => {
  const { container } = render(MyAvatar, { props })
  expect(nameIn(container)).toBe(text)
  expect(container.querySelector('img')).toBeNull()
})

test('a picture that fails gives way to the name, until there is another', async () => {
  const { container, rerender } = render(MyAvatar, {
    props: { src: '/gone.jpg', desc: '巡逻群', isGroup: true },
  })
  await fireEvent.error(container.querySelector('img')!)
  expect(nameIn(container)).toBe('逻群')
  // Only the address changes here: the earlier failure must not outlive the picture it belonged
  // to.
  await rerender({ src: '/there.jpg' })
  expect(container.querySelector('img')!.getAttribute('src')).toBe('/there.jpg')
})
