import { X } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { IconButton } from '../buttons/IconButton'
import { classes } from '../classes'

interface PanelTitleBarProps extends Omit<ComponentProps<'header'>, 'title'> {
  /** What the dialog is labelled by. */
  titleId: string
  title: ReactNode
  icon?: ReactNode
  onClose(): void
  closeDisabled?: boolean
  /** Stands before the close button. */
  children?: ReactNode
}

/** Tops a floating panel or window; takes the handlers of a drag that moves it. */
export function PanelTitleBar({ titleId, title, icon, onClose, closeDisabled, className, children, ...header }: PanelTitleBarProps) {
  const texts = useKitTexts()
  return (
    <header
      {...header}
      className={classes('flex h-11 shrink-0 select-none items-center gap-0.5 border-line border-b pr-2 pl-4 narrow:h-12', className)}
    >
      {icon && <span className="mr-2 grid size-6.5 shrink-0 place-items-center rounded-6 bg-indigo-50 text-indigo-600">{icon}</span>}
      <div id={titleId} className="mr-2 min-w-0 flex-1 truncate text-ink text-title">
        {title}
      </div>
      {children}
      <IconButton label={texts.close} disabled={closeDisabled} onClick={onClose}>
        <X />
      </IconButton>
    </header>
  )
}
