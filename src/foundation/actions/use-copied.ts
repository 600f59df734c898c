import { useEffect, useState } from 'react'
import { copyText } from './clipboard'

const shownMs = 1500

/** For a button that copies and shows a check mark for a moment. `copy` resolves to whether it worked, as `copyText` does. */
export function useCopied() {
  const [copied, setCopied] = useState(0)
  useEffect(() => {
    if (!copied) return
    const timer = setTimeout(() => setCopied(0), shownMs)
    return () => clearTimeout(timer)
  }, [copied])

  const copy = async (text: string) => {
    const worked = await copyText(text)
    if (worked) setCopied(Date.now())
    return worked
  }
  return { copied: copied > 0, copy }
}
