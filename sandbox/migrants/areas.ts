/*
 * Keeps a small table of provinces, cities and counties and derives two forms from it: a flat list
 * of cities for picking places, and the nested tree that the app is given.
 */
import type { AreaNode } from '@/features/migrants/records'

const provinces: Record<string, Record<string, Record<string, string>>> = {
  四川省: {
    成都市: { 武侯区: '510107', 双流区: '510116', 都江堰市: '510181' },
    宜宾市: { 翠屏区: '511502', 长宁县: '511524' },
  },
  贵州省: {
    贵阳市: { 南明区: '520102', 开阳县: '520121' },
    毕节市: { 七星关区: '520502', 威宁县: '520526' },
  },
  湖南省: {
    长沙市: { 岳麓区: '430104', 宁乡市: '430182' },
    怀化市: { 鹤城区: '431202', 溆浦县: '431224' },
  },
  河南省: {
    郑州市: { 中原区: '410102', 新郑市: '410184' },
    信阳市: { 浉河区: '411502', 固始县: '411525' },
  },
}

/** The cities with their counties; a county is called by its whole way. */
export const areas = Object.entries(provinces).flatMap(([province, cities]) =>
  Object.entries(cities).map(([city, counties]) => ({
    province,
    city,
    counties: Object.entries(counties).map(([name, code]) => ({ name, code, place: province + city + name })),
  })),
)

/**
 * Ids of the upper levels are cut from the first county's code: 510107 gives 51 for the province
 * and 5101 for the city. So a city needs at least one county, and its counties must share the
 * first four digits.
 */
export const country: AreaNode = {
  id: '0',
  shortName: '全国',
  children: Object.keys(provinces).map((province) => {
    const cities = areas.filter((area) => area.province === province)
    return {
      id: cities[0]!.counties[0]!.code.slice(0, 2),
      shortName: province,
      children: cities.map(({ city, counties }) => ({
        id: counties[0]!.code.slice(0, 4),
        shortName: city,
        children: counties.map(({ code, name }) => ({ id: code, shortName: name, children: [] })),
      })),
    }
  }),
}
