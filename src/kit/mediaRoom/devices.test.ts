/*
 * Lets a fake phone with two cameras on each side answer openDevice and otherCamera, and follows
 * which side is in use over two turns.
 */
import { expect, test, vi } from 'vitest'
import { openDevice, otherCamera } from './devices'

test('a phone with several cameras on either side turns from one side to the other', async () => {
  const cameras = ['user', 'user', 'environment', 'environment'].map((facingMode, at) => ({
    kind: 'videoinput',
    deviceId: String(at),
    facingMode,
  }))
  vi.stubGlobal('navigator', {
    mediaDevices: {
      enumerateDevices: async () => cameras,
      async getUserMedia({ video }: { video: { deviceId?: { exact: string }; facingMode?: string } }) {
        const { deviceId, facingMode = 'user' } = video
        const camera = cameras.find((one) =>
          deviceId ? one.deviceId === deviceId.exact : one.facingMode === facingMode,
        )
        return { getTracks: () => [{ getSettings: () => camera }] }
      },
    },
  })
  const sides: unknown[] = []
  let used: MediaTrackSettings | undefined
  while (sides.length < 3) {
    // From camera 0, merely another id would lead to camera 1 on the same side. Asking for the
    // other facingMode finds camera 2, and then camera 0 again.
    const camera = await openDevice('video', 'screen', used && (await otherCamera(used)))
    used = camera.getSettings()
    sides.push(used.facingMode)
  }
  expect(sides).toEqual(['user', 'environment', 'user'])
})
