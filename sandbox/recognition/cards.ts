import { digestOf, findFile } from '../files/store'
import { refuse, type Who } from '../machinery/play'
import { residents } from '../prefecture/residents'

/**
 * Whose identity card a picture shows. Nobody reads it: the same one always shows the same resident of the
 * caller's county, another one most likely another.
 */
export function holderOf(fileId: string, { world, org }: Who) {
  const picture = findFile(world, fileId) ?? refuse('文件不存在')
  const county = org.regionCode.slice(0, 6).replace(/00$/, '')
  const near = [...residents(world).values()].filter(({ idCard }) => idCard.startsWith(county))
  return near[parseInt(digestOf(picture).slice(0, 8), 16) % near.length]!
}
