/*
 * Builds the tree of regions, from the prefecture over counties and townships down to villages,
 * and offers it as a map by code. The codes carry the hierarchy: a region's leading digits return
 * in everything below it, and liesIn rests on that alone, without walking the tree.
 */
import { defineRecords, type World } from '../machinery/world'

export interface Region {
  /** 12 digits. */
  id: string
  pid: string
  name: string
  shortName: string
  level: 1 | 2 | 3 | 4
  children: Region[]
}

const counties = ['松岭县', '岚江市', '青禾县', '石泉县', '雾山县', '临溪县']
/**
 * One row for each county, in the same order as above.
 */
const towns = [
  ['云溪乡', '白杨镇', '双河镇', '茶林乡', '金坪镇', '竹园乡'],
  ['城东街道', '城西街道', '南桥镇', '沙湾镇', '柳塘乡', '北屯镇'],
  ['禾丰镇', '稻香乡', '大田镇', '水磨镇', '红土乡', '新桥镇'],
  ['泉水镇', '岩头乡', '石门镇', '青石乡', '龙潭镇', '高坎乡'],
  ['雾源镇', '云顶乡', '松坪乡', '冷杉镇', '鹿鸣乡', '花山镇'],
  ['溪口镇', '渡口乡', '平坝镇', '桃源乡', '长滩镇', '梨园乡'],
]
const families =
  '王李张刘陈杨赵黄周吴徐孙马朱胡郭何林罗高郑梁谢宋唐许邓冯韩曹曾彭萧蔡潘田董袁于余叶蒋杜苏魏程吕丁沈任姚卢'
const places = ['家湾', '家坝', '家寨', '家塘', '家岭', '家沟', '家坪', '家桥']

/** 岚江州 with its counties, townships and villages. */
export const regionTree = defineRecords('regions', (_, random) => {
  const state: Region = {
    id: '990800000000',
    pid: '0',
    name: '岚江州',
    shortName: '岚江',
    level: 1,
    children: [],
  }
  state.children = counties.map((name, c) => {
    // The first county becomes 990821000000, its second township 990821101000 and the first
    // village there 990821101001.
    const id = `9908${21 + c}000000`
    const county: Region = { id, pid: state.id, name, shortName: name.slice(0, -1), level: 2, children: [] }
    county.children = towns[c]!.map((town, t) => {
      const townId = `${id.slice(0, 6)}${100 + t}000`
      // Names are unique within a township only; a name drawn twice is drawn again.
      const used = new Set<string>()
      const villages = Array.from({ length: 8 }, (_, v) => {
        let village = v === 0 && t === 0 && c === 0 ? '王家湾村' : ''
        while (!village || used.has(village))
          village = `${random.pick([...families])}${random.pick(places)}村`
        used.add(village)
        const villageId = `${townId.slice(0, 9)}${String(v + 1).padStart(3, '0')}`
        return {
          id: villageId,
          pid: townId,
          name: village,
          shortName: village,
          level: 4,
          children: [],
        } as Region
      })
      return { id: townId, pid: id, name: town, shortName: town, level: 3, children: villages }
    })
    return county
  })
  return state
})

/**
 * Parents come before their children, as the walk enters a region first.
 */
export const allRegions = defineRecords('region-list', (world) => {
  const found = new Map<string, Region>()
  const walk = (region: Region) => {
    found.set(region.id, region)
    region.children.forEach(walk)
  }
  walk(regionTree(world))
  return found
})

/** A village with its township: many villages share a name. */
export function villageName(world: World, code: string) {
  const { name, pid } = allRegions(world).get(code)!
  return `${allRegions(world).get(pid)!.name}${name}`
}

/** Whether a 12-digit code lies in a region: the prefecture counts 4 digits, a county 6, a township 9. */
export function liesIn(code: string, region: string) {
  // The longest run of zeros is tested first, because a prefecture's code also ends like a
  // county's and a township's. An empty code lies in no region.
  const digits = region.endsWith('00000000')
    ? 4
    : region.endsWith('000000')
      ? 6
      : region.endsWith('000')
        ? 9
        : 12
  return code.startsWith(region.slice(0, digits))
}
