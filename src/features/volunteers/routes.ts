/*
 * Maps the addresses of the volunteer pages to their titles and components, and makes the table
 * known to the typed addresses of the page kit. Components are given as import functions, so their
 * code is loaded when a function is called and not with this table. Several addresses share a
 * component and differ in title or watermark.
 */
import { defineRoutes } from '@/kit/pages'

/**
 * Kept apart because two addresses use this list and three the detail below.
 */
const offered = () => import('./OfferedList.vue')
const detail = () => import('./ActivityDetail.vue')

const routes = defineRoutes({
  '/grassrootsGovernance/volunteersManage/activityManage/index': {
    title: '活动管理',
    titleButton: 'add',
    watermark: true,
    page: () => import('./ActivityList.vue'),
  },
  '/grassrootsGovernance/volunteersManage/activityManage/activeModel': {
    title: '活动添加',
    watermark: true,
    page: () => import('./ActivityForm.vue'),
  },
  '/grassrootsGovernance/volunteersManage/activityExamine/index': {
    title: '活动审批',
    watermark: true,
    // Besides approvals, this list is where activities are ended and their summaries written.
    page: () => import('./ApprovalList.vue'),
  },
  '/grassrootsGovernance/volunteersManage/activityExamine/examineModel': {
    title: '活动审批',
    watermark: true,
    // Opened with the activity's `id` in the query; once a colleague has decided meanwhile, it
    // leads back to the list.
    page: () => import('./Approval.vue'),
  },
  '/grassrootsGovernance/volunteersManage/components/viewDetail': { title: '活动详情', page: detail },
  '/grassrootsGovernance/volunteersManage/components/signInQRCode': {
    title: '活动二维码',
    page: () => import('./Poster.vue'),
  },

  '/grassrootsGovernance/volunteersManage/activity/index': {
    title: '志愿者活动',
    watermark: true,
    page: offered,
  },
  '/grassrootsGovernance/volunteersManage/activity/myIndex': {
    title: '我的活动',
    watermark: true,
    page: offered,
  },
  '/grassrootsGovernance/volunteersManage/activity/viewDetail': {
    title: '活动详情',
    watermark: true,
    page: detail,
  },
  /** Where a poster's code leads whoever scans it with another app. */
  '/grassrootsGovernance/volunteersManage/activity/signUpByCode': {
    title: '志愿者活动',
    watermark: true,
    page: detail,
  },
  '/grassrootsGovernance/volunteersManage/activity/signUp': {
    title: '活动报名',
    watermark: true,
    // Takes the activity's `id` from the query, like the other pages about a single activity.
    page: () => import('./SignUp.vue'),
  },
  '/grassrootsGovernance/volunteersManage/activity/myActivityDetail': {
    title: '活动详情',
    watermark: true,
    // Here a volunteer signs in by scanning the code and then writes what he did.
    page: () => import('./MyActivity.vue'),
  },

  '/grassrootsGovernance/volunteersManage/volunteers/index': {
    title: '志愿者管理',
    watermark: true,
    page: () => import('./VolunteerList.vue'),
  },
  '/grassrootsGovernance/volunteersManage/volunteers/viewDetail': {
    title: '志愿者详情',
    watermark: true,
    page: () => import('./VolunteerDetail.vue'),
  },
  '/grassrootsGovernance/volunteersManage/volunteers/userActivites': {
    title: '参与活动情况',
    watermark: true,
    page: () => import('./VolunteerActivities.vue'),
  },
})
export default routes

/**
 * Merged into the kit's interface by its key, which therefore has to differ from those of other
 * tables. As the type is taken from `routes`, a changed address changes it too.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    volunteers: typeof routes
  }
}
