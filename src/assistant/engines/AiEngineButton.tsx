import type { MouseEvent, ReactNode } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'

interface AiEngineButtonProps {
  label: string
  icon: ReactNode
  /** The engine answers the questions. */
  active: boolean
  /** Undefined while that is being found out. */
  available: boolean | undefined
  /** What it tells about the engine is on screen. */
  open: boolean
  onClick(event: MouseEvent<HTMLButtonElement>): void
}

export function AiEngineButton({ label, icon, active, available, open, onClick }: AiEngineButtonProps) {
  return (
    <IconButton label={label} active={active} aria-expanded={open} className={classes(open && !active && 'bg-press')} onClick={onClick}>
      {icon}
      <span className="absolute right-0.5 bottom-0.5 flex rounded-full ring-2 ring-sheet">
        <StatusDot tone={available ? 'emerald' : 'slate'} emphasis={available === undefined ? 'pale' : undefined} />
      </span>
    </IconButton>
  )
}
