import { systemInfo } from '@/kit/device'

interface Place {
  name: string
  lat: string
  lng: string
}

/** Each field is encoded by itself: the name comes from whoever sent the place. */
const link = (address: string, fields: Record<string, string>) =>
  `${address}?${Object.entries(fields)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&')}`

const isApple = () => systemInfo().platform === 'ios'

/** The map apps that show a place and the way there, with the links that open them. */
export const mapApps = [
  {
    name: '百度地图',
    linkTo: ({ name, lat, lng }: Place) =>
      link('baidumap://map/marker', {
        location: `${lat},${lng}`,
        title: name,
        content: name,
        coord_type: 'gcj02',
        src: isApple() ? 'ios.baidu.openAPIdemo' : 'andr.baidu.openAPIdemo',
      }),
  },
  {
    name: '高德地图',
    linkTo: ({ name, lat, lng }: Place) =>
      link(isApple() ? 'iosamap://viewMap' : 'androidamap://viewMap', {
        sourceApplication: '澄川',
        poiname: name,
        lat,
        lon: lng,
        dev: '0',
      }),
  },
]
