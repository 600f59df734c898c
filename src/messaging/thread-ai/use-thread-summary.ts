/*
 * Holds one thread's summary and runs the request for it: the old text is cleared, all replies are
 * loaded, then the result is stored, be it text or error.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { loadAllReplies } from '~/messaging/threads/load-thread'
import type { MessageRecord } from '~/platform/bridge/records'
import { summarizeThread, type Written } from './thread-ai'

/** The assistant's summary of a thread, once it was asked for. */
export function useThreadSummary(parent: MessageRecord | null) {
  const [written, setWritten] = useState<Written | null>(null)
  const { run, isBusy: isRunning } = useAction(async () => {
    // Without a parent there is nothing to sum up, and a summary already shown stays.
    if (!parent) return
    setWritten(null)
    // Loads the replies first, since the window may hold only the newest of a long thread.
    setWritten(await summarizeThread(parent, await loadAllReplies(parent.id)))
  })
  return { written, isRunning, run, clear: () => setWritten(null) }
}
