import { me } from '@/backend/me'
import type { PagePath } from '@/kit/pages'
import { storage } from '@/kit/storage'

interface Tab {
  path: PagePath
  text: string
  icon: string
  selectedIcon: string
}

/** The five tabs; badges address them by their place in this list. */
export const tabs: Tab[] = [
  { path: '/pages/home/index2', text: '首页', icon: 'i-ph-house', selectedIcon: 'i-ph-house-fill' },
  {
    path: '/pages/conversation/conversationList/index',
    text: '消息',
    icon: 'i-ph-chat-circle-dots',
    selectedIcon: 'i-ph-chat-circle-dots-fill',
  },
  {
    path: '/pages/newsCenter/index',
    text: '新闻',
    icon: 'i-ph-newspaper',
    selectedIcon: 'i-ph-newspaper-fill',
  },
  {
    path: '/pages/governance/index2',
    text: '应用',
    icon: 'i-ph-squares-four',
    selectedIcon: 'i-ph-squares-four-fill',
  },
  { path: '/pages/my/index2', text: '设置', icon: 'i-ph-user', selectedIcon: 'i-ph-user-fill' },
]

/** What the kit has to know of the app besides its pages. */
export const frame = {
  tabs: tabs.map(({ path }) => path),
  user: () => (storage.get('token') || storage.get('tokenQBGF') ? me.account : ''),
}
