import type { ReactNode } from 'react'
import { Tag } from '~/foundation/kit/marks/Tag'

/** A tag in the colours that a status or stage stands for: `tone` is what `statusBadgeClass` and its neighbours give. */
export function Pill({ tone, children }: { tone: string; children: ReactNode }) {
  return <Tag colors={tone}>{children}</Tag>
}
