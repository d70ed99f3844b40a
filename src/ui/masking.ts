import { me } from '@/backend/me'

/** Roles that see personal data in full where a page masks by role. */
export const privilegedRoles = [
  'zhoujizongzhizhongxin_01',
  'zhoujizongzhizhongxin_02',
  'xianshizongzhizhongxin_01',
  'xianshizongzhizhongxin_02',
  'xiangjizongzhizhongxin_03',
  'xiangjizongzhizhongxin_06',
]

/** Backends leave out what a person did not tell. */
type Text = string | null | undefined

/** Keeps the last character of a name. */
export function formatName(name: Text) {
  const characters = [...(name ?? '')]
  return '*'.repeat(Math.max(0, characters.length - 1)) + (characters.at(-1) ?? '')
}

/** Keeps the first 3 and the last 2 characters of a mobile number. */
export const formatMobile = (mobile: Text) => (mobile ?? '').replace(/^(.{3})\d+(.{2})$/, '$1******$2')

/** Keeps the first 6 and the last 4 characters of an identity number. */
export const formatIdCard = (idCard: Text) => (idCard ?? '').replace(/^(.{6})\d+(.{4})$/, '$1********$2')

const masks = { name: formatName, mobile: formatMobile, IdCard: formatIdCard }

/** Masks a value unless the user's current role may see it; without a role nobody may. */
export function DataDesensitization(value: Text, kind: keyof typeof masks = 'name', roles = privilegedRoles) {
  return roles.includes(me.roleId) ? (value ?? '') : masks[kind](value)
}
