/*
 * Takes an event with a photo from a grid member's form to the township director. The photo is
 * chosen while the phone is offline, so it has to wait and be finished when the signal returns.
 * The reload after that checks that text and picture outlast a closed app. A second phone then
 * opens the topmost reported event and goes on to the form for the next step.
 */
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

/** A red square as phones store photos that few browsers can draw. */
const photo = `
  AAAAHGZ0eXBoZWljAAAAAG1pZjFoZWljbWlhZgAAAUJtZXRhAAAAAAAAACFoZGxyAAAAAAAAAABwaWN0AAAAAAAA
  AAAAAAAAAAAAAA5waXRtAAAAAAABAAAAImlsb2MAAAAAREAAAQABAAAAAAFmAAEAAAAAAAAAGgAAACNpaW5mAAAA
  AAABAAAAFWluZmUCAAAAAAEAAGh2YzEAAAAAwmlwcnAAAACkaXBjbwAAAHhodmNDAQNwAAAAAAAAAAAAHvAA/P34
  +AAADwMgAAEAGEABDAH//wNwAAADAJAAAAMAAAMAHroCQCEAAQArQgEBA3AAAAMAkAAAAwAAAwAeoCCBBZbqSSmu
  bgQEDAgAAAMACAAAAwAIQCIAAQAHRAHBcrAiQAAAABRpc3BlAAAAAAAAAEAAAABAAAAAEHBpeGkAAAAAAwgICAAA
  ABZpcG1hAAAAAAAAAAEAAQOBAoMAAAAibWRhdAAAABYoAa8ZgPd8hTf/+KGH/mta/6/BXi0c
`

test('a grid member reports a fight with a picture, reloads in between, and the director finds it first', async () => {
  const phone = await takePhone('/grassrootsGovernance/eventReport/report/Index', '13800050002')
  await phone.getByPlaceholder('请填写基本情况').fill('两名摊主动手，一人擦伤')
  await phone.getByRole('button', { name: /事件类型/ }).tap()
  await phone.getByRole('button', { name: '治安隐患' }).tap()
  // The listener has to exist before the tap, or the chooser could open unnoticed. It is awaited
  // where the files are set.
  const camera = phone.waitForEvent('filechooser')
  await phone.getByText('图片(3M内)').first().tap()
  const buffer = Buffer.from(photo, 'base64')
  // Without a signal neither the photo gets out nor what makes it one for all phones comes in.
  await phone.context().setOffline(true)
  // The name has no extension, so nothing in it tells that this is a picture.
  await (await camera).setFiles({ name: '1000012345', mimeType: 'image/heic', buffer })
  await phone.getByText('等待信号').waitFor()
  await phone.context().setOffline(false)
  await phone.getByRole('button', { name: '图片1' }).first().waitFor()

  // The phone may close the app for its camera.
  await phone.reload()
  // naturalWidth is 0 until an image has been loaded and decoded, so polling for 64 waits for a
  // picture that this browser can really draw.
  const width = () => phone.getByAltText('图片1').evaluate((image: HTMLImageElement) => image.naturalWidth)
  await expect.poll(width).toBe(64)
  expect(await phone.getByPlaceholder('请填写基本情况').inputValue()).toBe('两名摊主动手，一人擦伤')
  const place = phone.getByPlaceholder('请选择位置')
  // The place may have been filled in already, and is then left as it is.
  if (!(await place.inputValue())) await place.fill('王家湾村集市')
  await phone.getByRole('button', { name: '上报乡镇综治中心' }).tap()
  await seen(phone, '案事件已上报到乡镇综治中心，等待综治中心主任研判').waitFor()

  const director = await takePhone('/grassrootsGovernance/eventReport/eventhandle/index', '13800030006')
  await director.getByText('报送的事件').first().tap()
  await seen(director, '两名摊主动手，一人擦伤').first().waitFor()
  await director.getByRole('button', { name: '乡镇综治中心主任研判' }).tap()
  await director.getByRole('button', { name: '提交至乡镇政法副书记审核' }).waitFor()
  const leader = director.locator('.van-field', { hasText: '建议分流至分管领导' }).locator('textarea')
  // A field squeezed by its long label would still be found, so its width is checked for room to
  // write.
  expect((await leader.boundingBox())!.width).toBeGreaterThan(40)
})
