/*
 * Declares the pages of the chat feature: their paths, titles, layout switches and components.
 * Each component sits behind a dynamic `import()`, so its module is loaded when `page` is called
 * and not together with this table. The table's type is then merged into `PageTables`, which ties
 * the declared paths and the type to one source.
 */
import { defineRoutes } from '@/kit/pages'

/**
 * One object serves two paths below, `index` and `index2`, so a change here changes both. `as
 * const` keeps the literal types, as the object is written outside the `defineRoutes` call.
 */
const location = {
  title: '位置',
  scrollDisabled: true,
  swipeBackDisabled: true,
  page: () => import('./previews/PreviewLocation.vue'),
} as const

const routes = defineRoutes({
  '/pages/conversation/chating/index': {
    title: '聊天',
    titleBar: false,
    scrollDisabled: true,
    keyboardResize: true,
    page: () => import('./ChatPage.vue'),
  },
  '/pages/conversation/notifyMessageList/index': { title: '', page: () => import('./NotifyMessageList.vue') },
  '/pages/conversation/groupMessageReadState/index': {
    title: '消息阅读状态',
    page: () => import('./GroupMessageReadState.vue'),
  },
  '/pages/conversation/setFontSize/index': {
    title: '字体大小',
    page: () => import('./settings/SetFontSize.vue'),
  },
  '/pages/conversation/setChatBackgroup/index': {
    title: '设置聊天背景',
    page: () => import('./settings/SetChatBackgroup.vue'),
  },

  '/pages/common/globalSearch/index': { title: '搜索', page: () => import('./searches/GlobalSearch.vue') },
  '/pages/common/globalChatLosPreview/index': {
    title: '聊天记录',
    page: () => import('./searches/GlobalChatLosPreview.vue'),
  },
  '/pages/conversation/searchMessage/index': {
    title: '查找聊天记录',
    page: () => import('./searches/SearchMessage.vue'),
  },
  '/pages/conversation/searchMediaMessage/index': {
    title: '图片',
    page: () => import('./searches/SearchMediaMessage.vue'),
  },
  '/pages/conversation/searchFileMessage/index': {
    title: '文件',
    page: () => import('./searches/SearchFileMessage.vue'),
  },

  '/pages/common/previewHistoryMessage/index': {
    title: '',
    scrollDisabled: true,
    page: () => import('./previews/PreviewHistoryMessage.vue'),
  },
  '/pages/conversation/previewMerge/index': {
    title: '聊天记录',
    page: () => import('./previews/PreviewMerge.vue'),
  },
  '/pages/conversation/previewVideo/index': {
    title: '视频',
    titleBar: false,
    scrollDisabled: true,
    page: () => import('./previews/PreviewVideo.vue'),
  },
  '/pages/conversation/previewFile/index': {
    title: '文件',
    page: () => import('./previews/PreviewFile.vue'),
  },
  '/pages/conversation/previewLocation/index': location,
  '/pages/conversation/previewLocation/index2': location,

  '/pages/common/contactChooseShare/index': {
    title: '联系人',
    page: () => import('./ContactChooseShare.vue'),
  },
})
export default routes

/**
 * Interface merging works on types alone and leaves nothing at run time. As it takes `typeof
 * routes`, a path that is added or renamed above changes the type without an edit here.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    chat: typeof routes
  }
}
