import { useEffect, useState } from 'react'
import { copyText } from './clipboard'

/** For a button that copies and says so for a moment. `copy` resolves to whether it worked, as `copyText` does. */
export function useCopied(shownMs = 1500) {
  const [copied, setCopied] = useState(0)
  useEffect(() => {
    if (!copied) return
    const timer = setTimeout(() => setCopied(0), shownMs)
    return () => clearTimeout(timer)
  }, [copied, shownMs])

  const copy = async (text: string) => {
    const worked = await copyText(text)
    if (worked) setCopied(Date.now())
    return worked
  }
  return { copied: copied > 0, copy }
}
