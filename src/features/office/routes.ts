/*
 * Maps each path of official documents and internal mail to its title and to a function that loads
 * its page. Several paths share one component, so what differs between them has to come from the
 * address and not from the component. The table is exported for the app, and its type is added to
 * `PageTables` at the end, so both follow from the same object.
 */
import { defineRoutes } from '@/kit/pages'

/**
 * Serves six paths: what is sent, the four steps and the archive.
 */
const list = () => import('./DocumentList.vue')
/**
 * The four paths with this page are the keys of `recordSteps`. A path that is renamed or added
 * here needs the same change there, or the page finds no step for it.
 */
const record = () => import('./DocumentRecord.vue')
const received = () => import('./mail/ReceivedMails.vue')
/**
 * Three pickers in one component. What each of them answers is typed by path under `PickerAnswers`
 * in ./records, so a new picker needs a line there too.
 */
const colleagues = () => import('./ColleaguePicker.vue')

/**
 * An `import()` within a function loads the component's code at the first call, and later calls
 * get the same module. Importing a page at the top instead would load it along with this table.
 */
const routes = defineRoutes({
  '/office/documentFlow/index': { title: '公文流转', page: () => import('./DocumentHome.vue') },

  // What an organisation sends …
  '/office/documentFlow/send/index': { title: '发文管理', titleButton: 'add', page: list },
  '/office/documentFlow/send/sendModel': { title: '发文', page: () => import('./DocumentPage.vue') },
  '/office/documentFlow/send/editModel': { title: '发文', page: () => import('./DocumentPage.vue') },
  '/office/documentFlow/send/viewDetail': { title: '详情', page: () => import('./OutgoingDetail.vue') },
  '/office/documentFlow/send/reciveDetail': { title: '签批情况', page: () => import('./ReceiverDetail.vue') },

  // … the steps that it goes through, each with what waits and what is done …
  '/office/documentFlow/examine/index': { title: '发文签批', page: list },
  '/office/documentFlow/examine/examine': { title: '签批', page: record },
  '/office/documentFlow/receive/index': { title: '收文管理', page: list },
  '/office/documentFlow/receive/receiveSign': { title: '收文签批', page: record },
  '/office/documentFlow/transact/index': { title: '公文办理', page: list },
  '/office/documentFlow/transact/transact': { title: '公文办理', page: record },
  '/office/documentFlow/refer/index': { title: '公文收阅', page: list },
  '/office/documentFlow/refer/refer': { title: '公文收阅', page: record },

  // … and where it ends.
  '/office/documentFlow/onFile/index': { title: '公文归档', page: list },
  '/office/documentFlow/onFile/viewDetail': { title: '归档详情', page: () => import('./ArchiveDetail.vue') },

  '/office/documentFlow/components/selectQPUser': { title: '签批领导', page: colleagues },
  '/office/documentFlow/components/selectZBUser': { title: '转办', page: colleagues },
  '/office/documentFlow/components/selectCSUser': { title: '抄送', page: colleagues },

  // Internal mail.
  '/office/email/index': { title: '办公邮箱', page: received },
  '/office/email/inbox': { title: '收件箱', page: received },
  '/office/email/outbox': { title: '发件箱', page: () => import('./mail/SentMails.vue') },
  '/office/email/components/viewDeatail': { title: '邮件详情', page: () => import('./mail/MailDetail.vue') },
  '/office/email/components/viewSendDeatail': { title: '详情', page: () => import('./mail/RelatedMail.vue') },
  '/office/email/components/writeMail': {
    title: '写邮件',
    swipeBackDisabled: true,
    page: () => import('./mail/WriteMail.vue'),
  },
  '/office/email/components/replyMail': {
    title: '回复',
    swipeBackDisabled: true,
    page: () => import('./mail/ReplyMail.vue'),
  },
  '/office/email/components/addressee': { title: '收件人', page: () => import('./mail/AddresseePicker.vue') },
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    /**
     * The key has to differ from those of the other features: interfaces merge, and one property
     * with two different types does not compile.
     */
    office: typeof routes
  }
}
