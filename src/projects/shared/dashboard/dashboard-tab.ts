import { useEffect } from 'react'
import { usePermissions } from '~/foundation/people/permissions'
import { useStoredChoice } from '../stored-choice'

const dashboardTabs = ['exec', 'team', 'mine'] as const
export type DashboardTab = (typeof dashboardTabs)[number]

type Permissions = Pick<ReturnType<typeof usePermissions>, 'loaded' | 'failed' | 'canViewExecDashboard' | 'isCeoOnly'>

/** Where the permissions can't be had, only the server's word in the statistics (`execView`) keeps the tab away. */
export function allowsExecTab({ loaded, failed, canViewExecDashboard, isCeoOnly }: Permissions, execView: boolean | undefined): boolean {
  return execView !== false && (failed || (loaded && (canViewExecDashboard ?? isCeoOnly)))
}

export interface DashboardTabState {
  /** Null while the stored tab is the executives' and it is not known yet who may see it. */
  tab: DashboardTab | null
  showsExec: boolean
  choose(tab: DashboardTab): void
}

/** The remembered tab of a dashboard. Whoever may not see the executives' tab is moved to the team's, for good. */
export function useDashboardTab(storageKey: string, execView: boolean | undefined): DashboardTabState {
  const permissions = usePermissions()
  const [stored, choose] = useStoredChoice(storageKey, dashboardTabs)
  const showsExec = allowsExecTab(permissions, execView)
  const isBarred = stored === 'exec' && !showsExec
  useEffect(() => {
    if (isBarred && permissions.loaded) choose('team')
  }, [isBarred, permissions.loaded, choose])
  return { tab: isBarred ? null : stored, showsExec, choose }
}
