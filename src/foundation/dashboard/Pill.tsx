import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { tagShape } from '~/foundation/kit/marks/Tag'

/** A tag in the colours that a status or stage stands for: `tone` is what `statusBadgeClass` and its neighbours give. */
export function Pill({ tone, children }: { tone: string; children: ReactNode }) {
  return <span className={classes(tagShape, tone)}>{children}</span>
}
