import { useState } from 'react'
import type { MessageRecord } from '~/platform/bridge/records'
import { summarizeThread, type Written } from './thread-ai'

/** The assistant's summary of a thread, once it was asked for. */
export function useThreadSummary(parent: MessageRecord | null, replies: MessageRecord[]) {
  const [written, setWritten] = useState<Written | null>(null)
  const [isRunning, setRunning] = useState(false)
  const run = async () => {
    if (isRunning || !parent) return
    setRunning(true)
    setWritten(null)
    setWritten(await summarizeThread(parent, replies))
    setRunning(false)
  }
  return { written, isRunning, run, clear: () => setWritten(null) }
}
