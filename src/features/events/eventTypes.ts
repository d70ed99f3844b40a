import { dictionary } from '@/backend/dictionaries'

/** The types of events, for a form's choice. */
export const eventTypes = async () =>
  ((await dictionary('event_report_type')) ?? []).map(({ innerId, text }) => ({ value: innerId, text }))
