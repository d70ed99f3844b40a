/*
 * Draws two kinds of picture as SVG text: a landscape and a portrait. Each function makes a random
 * generator from the name it is given and takes its colours, positions and variants from that. The
 * shapes are then joined in painting order, where later ones cover earlier ones, and wrapped in a
 * common frame.
 */
import { createRandom } from '../machinery/random'

/**
 * The view box repeats the size, so one unit in the drawing is one pixel.
 */
const svg = (width: number, height: number, drawn: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${drawn}</svg>`

/**
 * Each pair runs from the top of the sky down to the horizon haze.
 */
const skies = [
  ['#BFE0F2', '#F3F7EC'],
  ['#F7D9B5', '#FBF1DF'],
  ['#C9D8E6', '#EDF1F2'],
  ['#9CCBE8', '#E9F4F7'],
]
/**
 * Each land needs three colours: one for each range of hills, from the back to the front, and the
 * last for the trees as well.
 */
const lands = [
  ['#8FB996', '#6E9F78', '#4E8060'],
  ['#A8B98B', '#86A06A', '#5F7F4C'],
  ['#9DB5A0', '#739182', '#4F6F66'],
]

/** A picture as somebody in the field takes it: hills, houses, and what he wanted to show. */
export function drawScene(name: string) {
  // The order of the draws below matters: a new one in between changes everything drawn after it
  // for the same name.
  const random = createRandom(name)
  const [sky, haze] = random.pick(skies) as [string, string]
  const land = random.pick(lands)
  const hills = land.map((colour, index) => {
    // The ranges start from 210, 270 and 330, each lower than the one before and painted over it.
    const y = 210 + index * 60
    // The three shifts bend the outline at several points at once. Each path then runs down to 600
    // and closes, so the hill is filled to the bottom edge.
    const [a, b, c] = [random.int(-60, 30), random.int(-60, 30), random.int(-40, 20)]
    return `<path d="M0 ${y + a}C160 ${y - 60 + b} 320 ${y + 50 + c} 480 ${y - 20 + a}S720 ${y + b} 800 ${y - 30 + c}V600H0Z" fill="${colour}"/>`
  })
  // Houses stand in columns 150 apart. With a shift of at most 60 and a width of at most 80, a
  // wall ends at least 10 before the next begins, and the fifth house ends by 800.
  const houses = Array.from({ length: random.int(2, 5) }, (_, index) => {
    const [x, y, size] = [60 + index * 150 + random.int(0, 60), random.int(330, 380), random.int(50, 80)]
    const roof = random.pick(['#8C5A4A', '#6B7480', '#A4684F'])
    // All parts scale with the size. At 50 the walls are 30 high, the roof rises 20 above them,
    // and the door starts 12.5 down and is 17.5 tall, so it just reaches the ground.
    return `<g transform="translate(${x} ${y})"><path d="M0 0h${size}v${size * 0.6}H0z" fill="#F5EFE4"/><path d="M-8 2L${size / 2} ${-size * 0.4}L${size + 8} 2z" fill="${roof}"/><path d="M${size * 0.4} ${size * 0.25}h${size * 0.2}v${size * 0.35}h${-size * 0.2}z" fill="#7B6A58"/></g>`
  })
  const trees = Array.from({ length: random.int(4, 9) }, () => {
    const [x, y, size] = [random.int(0, 800), random.int(400, 540), random.int(18, 40)]
    return `<path d="M${x} ${y}v${size}" stroke="#6B4F3A" stroke-width="6"/><circle cx="${x}" cy="${y}" r="${size}" fill="${land[2]}"/>`
  })
  // One of four subjects, with fixed coordinates made for the 800 by 600 frame.
  const subject = random.pick([
    // A road with its middle line.
    '<path d="M330 600L390 380h30L560 600z" fill="#A9AEB5"/><path d="M405 390L445 600" stroke="#FFF" stroke-width="5" stroke-dasharray="22 18"/>',
    // A river.
    '<path d="M0 520C200 470 330 560 520 500S760 470 800 490V600H0z" fill="#7DB7D3"/><path d="M120 545h90M420 535h120M620 520h70" stroke="#CFE7F1" stroke-width="5"/>',
    // A leaning pole with its lines.
    '<g transform="rotate(12 560 540)" stroke="#5B5148" stroke-width="12"><path d="M560 140V560M500 180h120M512 215h96"/></g><path d="M0 150Q300 230 620 170T800 190" fill="none" stroke="#4A4F57" stroke-width="3"/>',
    // A field in rows.
    '<path d="M60 600L260 430h300L760 600z" fill="#B9A66B"/><path d="M160 600L300 430M270 600L360 430M390 600L420 430M510 600L470 430M640 600L520 430" stroke="#93A95C" stroke-width="12"/>',
  ])
  // The subject goes last so that no hill, house or tree hides it.
  return svg(
    800,
    600,
    `<defs><linearGradient id="s" x2="0" y2="1"><stop stop-color="${sky}"/><stop offset="1" stop-color="${haze}"/></linearGradient></defs><rect width="800" height="600" fill="url(#s)"/><circle cx="${random.int(100, 700)}" cy="${random.int(60, 130)}" r="34" fill="#FFF6DC"/>${[hills, houses, trees].flat().join('')}${subject}`,
  )
}

/** A passport picture. */
export function drawPortrait(name: string) {
  const random = createRandom(name)
  const hair = random.pick(['#2B2A2C', '#3A332E', '#55504C', '#8B8985'])
  const skin = random.pick(['#F0CBA8', '#E8BE98', '#F4D6B8'])
  const coat = random.pick(['#2F4B6E', '#4F6B57', '#7A4A4A', '#5A5F6B'])
  // Half of the portraits get long hair. It is painted before coat, neck and face, so it shows
  // only beside them.
  const long = random.chance(0.5) ? `<path d="M112 150v120h136V150z" fill="${hair}"/>` : ''
  // The neck has to follow the coat, and the front hair the face, since each lies partly over the
  // other.
  return svg(
    360,
    440,
    `<rect width="360" height="440" fill="#DCE7F2"/>${long}<path d="M40 440C40 330 110 310 180 310s140 20 140 130z" fill="${coat}"/><path d="M155 260h50v60a25 20 0 0 1-50 0z" fill="${skin}"/><ellipse cx="180" cy="195" rx="66" ry="82" fill="${skin}"/><path d="M110 190C100 90 260 90 250 190C236 150 130 150 110 190z" fill="${hair}"/><g fill="#3B3430"><circle cx="154" cy="198" r="6"/><circle cx="206" cy="198" r="6"/></g><path d="M160 238q20 14 40 0" fill="none" stroke="#B0705A" stroke-width="5" stroke-linecap="round"/>`,
  )
}
