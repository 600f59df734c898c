import type { IamRole, IamWhoami } from './records'

type ConsolePermission =
  | `members.${'invite' | 'deactivate' | 'edit' | 'role.assign'}`
  | `teams.${'create' | 'edit' | 'member.manage' | 'delete'}`
  | `groups.${'create' | 'member.manage' | 'delete'}`
  | `roles.${'create' | 'edit' | 'delete' | 'assign'}`
  | 'org.settings.manage'

/** The console matches keys exactly: unlike in the tools list, "*" and "teams.*" open nothing here. */
export const holds = (me: Pick<IamWhoami, 'is_super' | 'permissions'>, key: ConsolePermission): boolean =>
  me.is_super || me.permissions.includes(key)

export const grantsEverything = (role: IamRole): boolean => role.permissions.includes('*')
