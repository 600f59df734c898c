import { useEffect } from 'react'
import { booleanOf, listOf, orElse, recordOf, textOf } from '~/platform/bridge/json-fields'
import { createRouteClient } from '../server/route-client'
import { useAppStore } from '../store/app-store'
import { createUserStore, onUserChange, sameUserGuard } from '../store/user-change'

/** What the signed-in user's role in the organisation allows. It decides what the interface offers; the server checks for itself. */
interface PermissionState {
  /** The question was answered, or it failed. */
  loaded: boolean
  failed: boolean
  /** Holds every permission. */
  isSuper: boolean
  isCeo: boolean
  /** The server's own word on the executive dashboards; null when it gave none. */
  canViewExec: boolean | null
  perms: readonly string[]
}

const usePermissionState = createUserStore<PermissionState>(() => ({
  loaded: false,
  failed: false,
  isSuper: false,
  isCeo: false,
  canViewExec: null,
  perms: [],
}))

export const { getState: getPermissionState, setState: setPermissionState, subscribe: subscribePermissions } = usePermissionState

/** "*" grants everything, "menu.*" everything below "menu", though not "menu" itself. */
export function permissionMatches(granted: readonly string[], required: string, isSuper: boolean): boolean {
  if (isSuper) return true
  return granted.some((grant) => grant === required || grant === '*' || (grant.endsWith('.*') && required.startsWith(grant.slice(0, -1))))
}

const iam = createRouteClient('/api/v1/iam')
const readWhoami = recordOf({ is_super: false, is_ceo: false, can_view_exec: orElse(booleanOf, null), permissions: listOf(textOf) })

/** Asks the server who the user is. A server that cannot be asked leaves every entry on offer. */
export async function loadIamPermissions(): Promise<void> {
  const isSameUser = sameUserGuard()
  try {
    const { is_super, is_ceo, can_view_exec, permissions } = await iam.get('/whoami', { read: readWhoami })
    if (!isSameUser()) return
    setPermissionState({ loaded: true, failed: false, isSuper: is_super, isCeo: is_ceo, canViewExec: can_view_exec, perms: permissions })
  } catch {
    // Servers without access management are common, so this is nothing to report.
    if (isSameUser()) setPermissionState({ loaded: true, failed: true })
  }
}

let asked = false
onUserChange(() => {
  asked = false
})

/** Once for each user: a changed role counts from the next start of the page. */
function ensurePermissionsLoaded(): void {
  if (asked) return
  asked = true
  void loadIamPermissions()
}

export function usePermissions() {
  const userTag = useAppStore((state) => state.settings?.user_tag)
  useEffect(() => {
    // The tag is empty between one user and the next.
    if (userTag !== '') ensurePermissionsLoaded()
  }, [userTag])
  const { loaded, failed, isSuper, isCeo, canViewExec, perms } = usePermissionState()
  const has = (permission: string) => permissionMatches(perms, permission, isSuper)
  return {
    loaded,
    failed,
    isSuper,
    /** The chief executive, or a super user. */
    isCeo: isCeo || isSuper,
    isCeoOnly: isCeo,
    canViewExecDashboard: canViewExec,
    has,
    /** Whether to offer an entry that needs the permission. While the answer is on its way, only those that need none. */
    canSee: (permission: string | null | undefined) => !permission || failed || (loaded && has(permission)),
  }
}
