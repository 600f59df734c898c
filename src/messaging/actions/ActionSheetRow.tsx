/*
 * Draws one full-width row of an action list, with the icon before the label. A dangerous action
 * is red, and in other rows the icon is softer than the text.
 */
import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'

interface ActionSheetRowProps {
  icon: ReactNode
  label: string
  danger?: boolean
  onClick(): void
}

export function ActionSheetRow({ icon, label, danger = false, onClick }: ActionSheetRowProps) {
  return (
    <button
      type="button"
      onClick={onClick}
      className={classes(
        'flex h-11 w-full items-center gap-3 rounded-6 px-2.5 text-left text-[15px] active:bg-press *:[svg]:size-5',
        danger ? 'text-rose-700' : 'text-body *:[svg]:text-soft',
      )}
    >
      {icon}
      {label}
    </button>
  )
}
