/*
 * Draws the poster on a canvas from back to front: blue ground, white panel, code, logo, title.
 * Later shapes cover earlier ones, so the order matters, as does the fill colour set before them.
 */
import { shortened } from '@/ui/shortened'

const WIDTH = 1005
const HEIGHT = 1350

const load = (url: string) =>
  new Promise<HTMLImageElement>((resolve, reject) => {
    const picture = new Image()
    picture.onload = () => resolve(picture)
    picture.onerror = reject
    picture.src = url
  })

/** The poster as a picture that can be sent and printed. */
export async function drawPoster(title: string, code: string) {
  const board = Object.assign(document.createElement('canvas'), { width: WIDTH, height: HEIGHT })
  const pen = board.getContext('2d')!
  pen.fillStyle = '#0050B3'
  pen.fillRect(0, 0, WIDTH, HEIGHT)
  pen.textAlign = 'center'

  // Text wider than 804 pixels, 0.8 of 1005, is squeezed to fit.
  function write(text: string, size: number, y: number) {
    pen.font = `600 ${size}px sans-serif`
    pen.fillText(text, WIDTH / 2, y, WIDTH * 0.8)
  }
  pen.fillStyle = '#fff'
  write('志愿活动二维码', 68, 110)
  write('扫码签到', 39, 195)
  pen.fillRect(WIDTH * 0.08, 270, WIDTH * 0.84, 915)
  const size = 520
  // Centred at x 242.5. A code that fails to load rejects the whole poster.
  pen.drawImage(await load(code), (WIDTH - size) / 2, 340, size, size)
  // The code says all without it too.
  const logo = await load('/icons/icon-192.png').catch(() => undefined)
  if (logo) {
    // The logo is 104 wide and lies at 450.5, 548, with a white edge of 6 around it.
    const side = size / 5
    const [x, y] = [(WIDTH - side) / 2, 340 + (size - side) / 2]
    pen.fillRect(x - 6, y - 6, side + 12, side + 12)
    pen.drawImage(logo, x, y, side, side)
  }

  pen.fillStyle = '#1B2733'
  // Three lines hold thirteen characters each.
  const lines = shortened(title, 36).match(/[\s\S]{1,13}/gu) ?? []
  // Baselines at 960, 1036 and 1112.
  lines.forEach((line, index) => write(line, 56, 960 + index * 76))
  return board.toDataURL('image/png')
}
