import { useSyncExternalStore } from 'react'
import type { ReportSession } from './session'
import type { ReportState } from './state'

/** One field of the session's state; a component renders again only when that changes. */
export function useReportState<Field extends keyof ReportState>({ store }: ReportSession, field: Field): ReportState[Field] {
  return useSyncExternalStore(store.subscribe, () => store.getState()[field])
}

/** Why there is no report to show; undefined while it loads. Without its author none can be found. */
export function useReportError(session: ReportSession): string | undefined {
  const reportError = useReportState(session, 'reportError')
  const { author } = useReportState(session, 'errors')
  return reportError ?? author
}
