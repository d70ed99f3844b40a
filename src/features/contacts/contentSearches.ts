import { openPage } from '@/kit/pages'

/** What can be looked for in the open chat without a word. */
export const contentSearches = [
  {
    title: '图片',
    icon: 'i-ph-image',
    run: () => openPage('/pages/conversation/searchMediaMessage/index', { isVideo: false }),
  },
  {
    title: '视频',
    icon: 'i-ph-film-strip',
    run: () => openPage('/pages/conversation/searchMediaMessage/index', { isVideo: true }),
  },
  { title: '文件', icon: 'i-ph-folder', run: () => openPage('/pages/conversation/searchFileMessage/index') },
]
