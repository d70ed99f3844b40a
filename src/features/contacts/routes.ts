/*
 * Ties the addresses of the contact, group and profile pages to their titles and components, and
 * tells the type checker about them. The table itself is the default export, while the two module
 * declarations exist for types alone and leave nothing at run time. The first derives its types
 * from the table, so a new entry is known there at once; the second is written by hand and has to
 * be kept in step with the addresses.
 */
import { defineRoutes } from '@/kit/pages'
import type { Listed } from './listed'

/**
 * Each `page` is a function, so a component is loaded when it is called and not when this table is
 * read. The address is the key and must be unique; titles may repeat, as 通讯录 does for three
 * entries.
 */
const routes = defineRoutes({
  '/pages/common/contactChoose/index': { title: '联系人', page: () => import('./ContactChoose.vue') },
  '/pages/common/createGroup/index2': { title: '发起群聊', page: () => import('./CreateGroup.vue') },

  '/pages/conversation/groupSettings/index': { title: '聊天设置', page: () => import('./GroupSettings.vue') },
  '/pages/conversation/groupMemberList/index': {
    title: '群成员',
    page: () => import('./GroupMemberList.vue'),
  },
  '/pages/conversation/memberAuthority/index': {
    title: '群成员权限',
    page: () => import('./MemberAuthority.vue'),
  },
  '/pages/common/setMemberMute/index': { title: '设置禁言', page: () => import('./SetMemberMute.vue') },
  '/pages/conversation/updateGroupOrNickname/index': {
    title: '',
    // The title is empty here, as for the group card and the user card, so the table supplies no
    // words for these pages.
    page: () => import('./UpdateGroupOrNickname.vue'),
  },
  '/pages/conversation/groupAnnouncement/index': {
    title: '群公告',
    page: () => import('./GroupAnnouncement.vue'),
  },
  '/pages/conversation/groupList/groupList': { title: '我的群聊', page: () => import('./GroupList.vue') },
  '/pages/common/groupCard/index': { title: '', page: () => import('./GroupCard.vue') },
  '/pages/common/userOrGroupQrCode/index': { title: '二维码', page: () => import('./QrCodePage.vue') },

  '/pages/common/userCard/index': { title: '', page: () => import('./UserCard.vue') },
  '/pages/common/userCardMore/index': { title: '资料设置', page: () => import('./UserCardMore.vue') },
  '/pages/common/markOrIDPage/index': { title: '设置备注', page: () => import('./MarkOrID.vue') },
  '/pages/common/detailsFileds/index': { title: '更多资料', page: () => import('./UserDetails.vue') },
  '/pages/conversation/singleSettings/index': {
    title: '聊天设置',
    page: () => import('./SingleSettings.vue'),
  },

  '/pages/common/sendAddRequest/index': { title: '好友验证', page: () => import('./SendAddRequest.vue') },
  '/pages/common/searchUserOrGroup/index': {
    title: '添加好友',
    page: () => import('./SearchUserOrGroup.vue'),
  },
  '/pages/contact/applicationList/index': {
    title: '新的好友',
    titleButton: 'add',
    page: () => import('./ApplicationList.vue'),
  },
  '/pages/contact/applicationListDetails/index': {
    title: '好友请求',
    page: () => import('./ApplicationListDetails.vue'),
  },

  '/tencent_im/TUI-Addressbook/index': { title: '通讯录', page: () => import('./AddressBookPage.vue') },
  '/tencent_im/TUI-Addressbook/addressbook': { title: '通讯录', page: () => import('./Addressbook.vue') },
  '/tencent_im/TUI-Addressbook/organization': { title: '通讯录', page: () => import('./Organization.vue') },
  '/tencent_im/TUI-Addressbook/organization-user': {
    title: '用户列表',
    page: () => import('./OrganizationUser.vue'),
  },

  '/pages/profile/selfInfo/index': { title: '我的信息', page: () => import('./SelfInfo.vue') },
  '/pages/profile/accountSetting/index': { title: '账号设置', page: () => import('./AccountSetting.vue') },
  '/pages/profile/blockList/index': { title: '通讯录黑名单', page: () => import('./BlockList.vue') },
  '/pages/profile/messageNotification/index': {
    title: '消息通知',
    page: () => import('./MessageNotification.vue'),
  },
  '/pages/profile/notificationDetails/index': {
    title: '消息通知设置',
    page: () => import('./NotificationDetails.vue'),
  },
})
export default routes

/**
 * Interfaces of the same name merge, so this adds the key `contacts` beside whatever `PageTables`
 * holds already. The key must not clash with another table's.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    contacts: typeof routes
  }
}
/**
 * The two answers differ in shape: members come with `userID` and `nickname`, chosen targets as
 * `Listed` with `id` and `name`. A caller can't treat one as the other.
 */
declare module '@/kit/pages/pick' {
  interface PickerAnswers {
    /** Whom the user mentions, or invites to a call. */
    '/pages/conversation/groupMemberList/index': { userID: string; nickname: string }[]
    /** With `type` "GetList": the chosen people and groups. */
    '/pages/common/contactChoose/index': Listed[]
  }
}
