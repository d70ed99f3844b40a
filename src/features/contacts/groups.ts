import { GroupMemberRole, GroupType, SessionType, store } from '@/features/messaging'
import type { GroupInfo } from '@/kit/messaging/records'
import { unpacked } from '@/kit/pages'
import { shortened } from '@/ui/shortened'

/** The group of an organisation, which is neither left nor dissolved. */
export const isSystemGroup = ({ ex }: Partial<GroupInfo>) =>
  unpacked<{ type?: string } | null>(ex)?.type === 'system'

export const sessionOf = ({ groupType }: Partial<GroupInfo>) =>
  groupType === GroupType.NomalGroup ? SessionType.Group : SessionType.WorkingGroup

/** What the user may do in the open group. */
export const rights = {
  get isOwner() {
    return store.storeCurrentMemberInGroup.roleLevel === GroupMemberRole.Owner
  },
  get isManager() {
    return rights.isOwner || store.storeCurrentMemberInGroup.roleLevel === GroupMemberRole.Admin
  },
}

/** Whether a member with the first role may mute or remove one with the second. */
export const outranks = (role: GroupMemberRole | undefined, other: GroupMemberRole) =>
  role === GroupMemberRole.Owner
    ? other !== GroupMemberRole.Owner
    : role === GroupMemberRole.Admin && other === GroupMemberRole.Nomal

/** A group's name where there is room for so many characters. */
export const shortName = (name: string, length: number) => shortened(name || '群组', length, '..')
