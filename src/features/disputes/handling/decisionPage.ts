import { defineComponent, h } from 'vue'

/** Who decides, and what about. */
export type DecisionName =
  | 'townZRIndex'
  | 'townZRYmtYpPass'
  | 'townZRYmtYpRefuse'
  | 'townFSJIndex'
  | 'townBzcyIndex'
  | 'townDwsjIndex'
  | 'cityZRIndex'
  | 'cityFSJIndex'
  | 'cityZfSJIndex'
  | 'stateZRIndex'
export type FormName = DecisionName | 'mediateFinish' | 'mediateFailed'

/** A route's page on which somebody takes a step of a dispute. */
export const decisionPage = (form: FormName) => async () => {
  const { default: Decision } = await import('./Decision.vue')
  const page = defineComponent({
    props: { nodeId: String, disputesInfoId: String },
    setup: (query) => () => h(Decision, { ...query, form }),
  })
  return { default: page }
}
