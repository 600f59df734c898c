import { Check, Copy } from 'lucide-react'
import type { ReactNode } from 'react'

/** The icon of whatever copies: a green tick while `copied` (see `useCopied`), else the copy icon or the one given. */
export function CopiedMark({ copied, icon }: { copied: boolean; icon?: ReactNode }) {
  if (copied) return <Check size={14} strokeWidth={2.5} aria-hidden="true" className="text-emerald-600" />
  return icon ?? <Copy size={14} aria-hidden="true" />
}
