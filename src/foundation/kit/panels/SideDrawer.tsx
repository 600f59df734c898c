/*
 * Fills a DrawerFrame with a header, a body and an optional footer. The frame brings the backdrop
 * and the dialog element, and gets the props that aren't used here. The close button calls the
 * same onClose that the frame receives.
 */
import { X } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { keepClearOfCorner } from '../../toast/corner'
import { IconButton } from '../buttons/IconButton'
import { DrawerFrame, type DrawerFrameProps } from './DrawerFrame'

/**
 * The two label props are left out because the drawer's name comes from its own header.
 */
interface SideDrawerProps extends Omit<DrawerFrameProps, 'label' | 'labelledBy'> {
  title: ReactNode
  subtitle?: ReactNode
  icon?: ReactNode
  /** Stands before the close button. */
  headerExtra?: ReactNode
  footer?: ReactNode
  /**
   * Replaces the default classes instead of adding to them, so a caller's value has to bring its
   * own scrolling, growth and padding.
   */
  bodyClassName?: string
  closeLabel?: string
}

/** A panel over the page's right side. Open while mounted. */
export function SideDrawer({
  title,
  subtitle,
  icon,
  headerExtra,
  footer,
  closeLabel,
  bodyClassName = 'min-h-0 flex-1 overflow-y-auto p-4',
  children,
  ...frame
}: SideDrawerProps) {
  // Set on the element around both title and subtitle, so the dialog's accessible name includes
  // the subtitle.
  const titleId = useId()
  const texts = useKitTexts()
  return (
    <DrawerFrame {...frame} labelledBy={titleId}>
      <header className="flex h-11 shrink-0 items-center gap-2 border-line border-b pr-2 pl-4 narrow:h-12">
        {icon && <span className="shrink-0 text-accent-ink">{icon}</span>}
        <div id={titleId} className="flex min-w-0 flex-1 items-baseline gap-2">
          <span className="truncate text-ink text-title">{title}</span>
          {subtitle && <span className="min-w-0 flex-1 truncate text-muted text-small">{subtitle}</span>}
        </div>
        {headerExtra}
        <IconButton label={closeLabel ?? texts.close} onClick={frame.onClose}>
          <X />
        </IconButton>
      </header>
      <div className={bodyClassName}>{children}</div>
      {footer && (
        <footer ref={keepClearOfCorner} className="flex min-h-14 shrink-0 items-center justify-end gap-2 border-line border-t px-4">
          {footer}
        </footer>
      )}
    </DrawerFrame>
  )
}
