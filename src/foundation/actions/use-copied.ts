import { useEffect, useState } from 'react'
import { copyText } from './clipboard'

/**
 * For what copies and says so for a moment; a plain button for that is `CopyButton`. `copy` resolves to whether it worked, as
 * `copyText` does. In a list, give each row's id: `copiedId` is the one copied last.
 */
export function useCopied(shownMs = 1500) {
  const [mark, setMark] = useState<{ id: string } | null>(null)
  useEffect(() => {
    if (!mark) return
    const timer = setTimeout(() => setMark(null), shownMs)
    return () => clearTimeout(timer)
  }, [mark, shownMs])

  /** For what was copied in another way. */
  const markCopied = (id = '') => setMark({ id })
  const copy = async (text: string, id?: string) => {
    const worked = await copyText(text)
    if (worked) markCopied(id)
    return worked
  }
  return { copied: mark !== null, copiedId: mark?.id ?? null, copy, markCopied }
}
