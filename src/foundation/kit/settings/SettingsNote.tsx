import type { ReactNode } from 'react'
import { classes } from '../classes'

/** A centred line where a section has something to say instead of rows, or before them. */
export function SettingsNote({ muted = false, children }: { muted?: boolean; children: ReactNode }) {
  return (
    <p className={classes('flex items-center justify-center gap-2 py-4 text-center text-small', muted ? 'text-muted' : 'text-soft')}>
      {children}
    </p>
  )
}
