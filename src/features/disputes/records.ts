import type { DictItem } from '@/backend/records'

/** One dispute, as lists show it. */
export interface DisputesInfo {
  id: string
  registNo: string
  name: string
  type: DictItem
  /** 2 while it is being mediated, 0 when it is closed. */
  status: number
  /** 1 under mediation, 2 settled, 3 failed. */
  flowStatus: number
  registDate: string
  orgName: string
  happenRegionCode: string
  happenGridId: string
}
