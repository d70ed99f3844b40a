import { defineRoutes } from '@/kit/pages'

export default defineRoutes({
  '/map/xmap': {
    title: '选择地址',
    scrollDisabled: true,
    swipeBackDisabled: true,
    page: () => import('./MapPicker.vue'),
  },
  '/pages/common/map': {
    title: '位置信息',
    scrollDisabled: true,
    swipeBackDisabled: true,
    page: () => import('./PlaceMap.vue'),
  },
  '/pages/common/plugin_android_reader': {
    title: '文档预览',
    titleButton: 'more',
    scrollDisabled: true,
    page: () => import('./DocumentReader.vue'),
  },
  '/pages/common/webviewWrapper/index': {
    title: '',
    titleButton: 'more',
    scrollDisabled: true,
    page: () => import('./WebPage.vue'),
  },
})
