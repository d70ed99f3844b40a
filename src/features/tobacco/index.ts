/*
 * Each check passes when the user holds at least one of the listed roles; a user without a role
 * list passes none.
 */
import type { TobaccoUser } from '../accounts/records'

/** Who may do what on the tobacco backend. */
const holds =
  (...codes: string[]) =>
  ({ roleCodeList }: TobaccoUser) =>
    Boolean(roleCodeList?.some((code) => codes.includes(code)))
export const supervises = holds('dckpzx_head', 'dckpzx_user')
export const manages = holds('super_admin', 'general_manager', 'deputy_general_manager', 'fen_guan_head')
export const appliesForPermits = holds('business_user')
