import type { ReactNode } from 'react'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import type { TagTone } from '~/foundation/kit/marks/Tag'

interface FilterChipProps {
  label: string
  count: number
  active: boolean
  onSelect(): void
  icon?: ReactNode
  dot?: TagTone
}

/** One of several filters that exclude each other, with how much it leaves. */
export function FilterChip({ label, count, active, onSelect, icon, dot }: FilterChipProps) {
  return (
    <ToggleButton pressed={active} onClick={onSelect}>
      {dot ? <StatusDot tone={dot} /> : icon}
      {label} {count}
    </ToggleButton>
  )
}
