/*
 * Ties the paths of help records to their components, imported when a page is opened. The form and
 * the person picker carry no watermark; the lists and the detail page do. The picker's answer is
 * typed as a list, since one record can concern several persons.
 */
import { defineRoutes } from '@/kit/pages'
import type { HelpedPerson } from './HelpedPersonPicker.vue'

/** Help records: written after a visit, and read by those who look after a person or an area. */
export default defineRoutes({
  '/grassrootsGovernance/worker/needHelPersonnel/addHelp': {
    title: '添加帮扶',
    page: () => import('./HelpForm.vue'),
  },
  '/grassrootsGovernance/worker/needHelPersonnel/needHelPersonList': {
    title: '帮扶对象选择',
    page: () => import('./HelpedPersonPicker.vue'),
  },
  '/grassrootsGovernance/worker/needHelPersonnel/helpList': {
    title: '帮扶包保',
    watermark: true,
    page: () => import('./MyHelp.vue'),
  },
  '/grassrootsGovernance/worker/needHelPersonnel/personHelpList': {
    title: '帮扶记录',
    watermark: true,
    page: () => import('./PersonHelp.vue'),
  },
  '/grassrootsGovernance/worker/needHelPersonnel/needHelpList': {
    title: '帮扶记录',
    watermark: true,
    // A second path to PersonHelp with the same title and settings, so both addresses have to be
    // kept in step.
    page: () => import('./PersonHelp.vue'),
  },
  '/grassrootsGovernance/worker/needHelPersonnel/bizIdhelpList': {
    title: '帮扶记录',
    watermark: true,
    page: () => import('./AreaHelp.vue'),
  },
  '/grassrootsGovernance/worker/needHelPersonnel/viewDetail': {
    title: '帮扶记录',
    watermark: true,
    page: () => import('./HelpDetail.vue'),
  },
})

/**
 * Merged into the picker's interface; the key has to equal the route's path exactly for the answer
 * to be typed.
 */
declare module '@/kit/pages/pick' {
  interface PickerAnswers {
    '/grassrootsGovernance/worker/needHelPersonnel/needHelPersonList': HelpedPerson[]
  }
}
