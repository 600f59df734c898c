import { createChangeGuard } from '~/foundation/async/stale-guard'
import { useAppStore } from '~/foundation/store/app-store'
import { createUserTurns } from '~/foundation/store/user-change'

const inTurn = createUserTurns()
const beginChange = createChangeGuard<string>()

/** Switches a thread's notices off or on. Shows at once; when the server refuses, the old state returns and the refusal is the caller's to report. */
export async function muteThread(parentId: string, muted: boolean): Promise<void> {
  const { setThreadMuted } = useAppStore.getState()
  const isLast = beginChange(parentId)
  setThreadMuted(parentId, muted)
  try {
    await inTurn(() => (muted ? api.threads.mute(parentId) : api.threads.unmute(parentId)))
    // The other windows' badges count it or no longer do.
    api.notifyNotificationsRead?.()
  } catch (failure) {
    if (isLast()) setThreadMuted(parentId, !muted)
    throw failure
  }
}
