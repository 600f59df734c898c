import { useEffect } from 'react'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { fetchFromServer } from '../server/server-request'
import { createSelectorStore } from '../store/selector-store'

/** What the signed-in user's role in the organisation allows. It decides what the interface offers; the server checks for itself. */
export interface PermissionState {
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

const usePermissionState = createSelectorStore<PermissionState>(() => ({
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

/** Asks the server who the user is. A server that cannot be asked leaves every entry on offer. */
export async function loadIamPermissions(): Promise<void> {
  try {
    const response = await fetchFromServer('/api/v1/iam/whoami')
    if (!response.ok) throw new Error(`HTTP ${response.status}`)
    const { is_super, is_ceo, can_view_exec, permissions } = fieldsOf(await response.json())
    setPermissionState({
      loaded: true,
      failed: false,
      isSuper: Boolean(is_super),
      isCeo: Boolean(is_ceo),
      canViewExec: typeof can_view_exec === 'boolean' ? can_view_exec : null,
      perms: Array.isArray(permissions) ? permissions.filter((grant) => typeof grant === 'string') : [],
    })
  } catch {
    // Servers without access management are common, so this is nothing to report.
    setPermissionState({ loaded: true, failed: true })
  }
}

let asked = false

/** Once per page: another user or a changed role counts from the next start of the page. */
export function ensurePermissionsLoaded(): void {
  if (asked) return
  asked = true
  void loadIamPermissions()
}

export function usePermissions() {
  useEffect(ensurePermissionsLoaded, [])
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
