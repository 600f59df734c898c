import { useAppStore } from '~/foundation/store/app-store'

/** Switches a thread's notices off or on. Shows at once; when the server refuses, the old state returns and the refusal is the caller's to report. */
export async function muteThread(parentId: string, muted: boolean): Promise<void> {
  const { setThreadMuted } = useAppStore.getState()
  setThreadMuted(parentId, muted)
  try {
    await (muted ? api.threads.mute(parentId) : api.threads.unmute(parentId))
  } catch (failure) {
    setThreadMuted(parentId, !muted)
    throw failure
  }
}
