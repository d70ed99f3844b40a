import { defineApi, get } from './api'

/** An organisation that can be given a record to handle. */
export interface TargetOrg {
  id: string
  name: string
  /** What level it belongs to. */
  propertiesDesc: string
}

type Named = { name: string }

/** Whom the user's organisation can hand events and disputes to. */
export const targetOrgApi = defineApi('loginJCZL', {
  /** Every organisation of his area. */
  getTransmitOrgList: get<Named, TargetOrg[]>('/disputes/disputes-info/handle/target/jiaoxieban-jg'),
  /** Member units. */
  handlejiaoxiebancydw: get<Named, TargetOrg[]>('/disputes/disputes-info/handle/target/jiaoxieban-jg-cydw'),
  /** Centres of the level below. */
  handlejiaoxiebanzzzx: get<Named, TargetOrg[]>('/disputes/disputes-info/handle/target/jiaoxieban-jg-zzzx'),
  /** Centres above. */
  getSubmitOrgList: get<void, TargetOrg[]>('/disputes/disputes-info/handle/target/shangbao-jg'),
})
