import { useState } from 'react'

const markedMs = 2000

/** Marks the row that was copied last, for a moment. */
export function useCopyMark() {
  const [copiedId, setCopiedId] = useState<string | null>(null)
  const markCopied = (id: string) => {
    setCopiedId(id)
    setTimeout(() => setCopiedId(null), markedMs)
  }
  return { copiedId, markCopied }
}
