import { me } from '@/backend/me'
import type { ReceivingOrg } from './records'

/**
 * Tasks follow their receiver into all his organisations; he reports them in the one that got them. Names it where he
 * acts in another one.
 */
export const otherOrg = ({ receiveOrgId, receiveOrgName = '' }: ReceivingOrg) =>
  receiveOrgId && receiveOrgId !== me.org?.id ? receiveOrgName : ''
