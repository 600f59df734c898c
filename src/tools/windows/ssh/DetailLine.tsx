import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'

interface DetailLineProps {
  label: string
  monospaced?: boolean
  children: ReactNode
}

/** A fact whose text may break anywhere, such as a fingerprint. */
export function DetailLine({ label, monospaced = false, children }: DetailLineProps) {
  return (
    <div className="flex gap-3 py-1">
      <dt className="w-20 shrink-0 text-muted">{label}</dt>
      <dd className={classes('min-w-0 flex-1 break-all text-ink', monospaced && 'font-mono')}>{children}</dd>
    </div>
  )
}
