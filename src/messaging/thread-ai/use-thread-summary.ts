import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import type { MessageRecord } from '~/platform/bridge/records'
import { summarizeThread, type Written } from './thread-ai'

/** The assistant's summary of a thread, once it was asked for. */
export function useThreadSummary(parent: MessageRecord | null, replies: MessageRecord[]) {
  const [written, setWritten] = useState<Written | null>(null)
  const { run, isBusy: isRunning } = useAction(async () => {
    if (!parent) return
    setWritten(null)
    setWritten(await summarizeThread(parent, replies))
  })
  return { written, isRunning, run, clear: () => setWritten(null) }
}
