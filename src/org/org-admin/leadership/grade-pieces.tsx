/*
 * Holds the small parts that both grade editors share, so that definitions and plain labels look
 * and behave alike. They keep no state; the editors own the editing and busy flags.
 */
import { Pencil } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { CrownMark } from '../pieces/badges'

export function EditButton({ onClick }: { onClick(): void }) {
  return (
    <Button size="small" icon={<Pencil size={14} />} onClick={onClick}>
      편집
    </Button>
  )
}

/**
 * Renders a list item, so it belongs directly inside a `ul`.
 */
export function GradeChip({ isExecutive = false, children }: { isExecutive?: boolean; children: ReactNode }) {
  const colors = isExecutive ? 'bg-amber-50 text-amber-800' : 'bg-well text-ink'
  return (
    <li className={classes('flex h-6 items-center gap-1.5 rounded-6 px-2 text-small', colors)}>
      {isExecutive && <CrownMark />}
      {children}
    </li>
  )
}

interface SaveButtonsProps {
  isBusy: boolean
  onCancel(): void
  onSave(): void
}

/**
 * Cancel is disabled during a save, so the editor cannot be closed from here while its request is
 * under way.
 */
export function SaveButtons({ isBusy, onCancel, onSave }: SaveButtonsProps) {
  return (
    <div className="ml-auto flex gap-1.5">
      <Button disabled={isBusy} onClick={onCancel}>
        취소
      </Button>
      <Button variant="primary" busy={isBusy} onClick={onSave}>
        저장
      </Button>
    </div>
  )
}
