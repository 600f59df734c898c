import { X } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { IconButton } from '../buttons/IconButton'
import { Layer } from '../layers/Layer'
import { DrawerTitlebarStrip } from './DrawerTitlebarStrip'

interface SideDrawerProps {
  onClose(): void
  title: ReactNode
  subtitle?: ReactNode
  icon?: ReactNode
  /** Stands before the close button. */
  headerExtra?: ReactNode
  footer?: ReactNode
  width?: number
  /** As a CSS length; by default 92 % of the window. */
  maxWidth?: string
  closeOnEsc?: boolean
  bodyClassName?: string
  children: ReactNode
}

/** A panel over the page's right side. Open while mounted. */
export function SideDrawer(props: SideDrawerProps) {
  return (
    <Layer kind="modal" onClose={props.onClose} closeOnEsc={props.closeOnEsc}>
      <Drawer {...props} />
    </Layer>
  )
}

function Drawer({
  onClose,
  title,
  subtitle,
  icon,
  headerExtra,
  footer,
  width = 420,
  maxWidth,
  bodyClassName = 'min-h-0 flex-1 overflow-y-auto p-4',
  children,
}: SideDrawerProps) {
  const titleId = useId()
  return (
    <div className="fixed inset-0 flex justify-end overflow-hidden">
      <div aria-hidden="true" className="absolute inset-0 animate-fade-in bg-press" onClick={onClose} />
      <div
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
        tabIndex={-1}
        className="relative flex h-full max-w-[92%] animate-drawer-in flex-col bg-sheet pt-safe-top pb-safe-bottom shadow-3 outline-none"
        style={{ width, maxWidth }}
      >
        <DrawerTitlebarStrip />
        <header className="flex h-11 shrink-0 items-center gap-2 border-line border-b pr-2 pl-4 narrow:h-12">
          {icon && <span className="shrink-0 text-accent-ink">{icon}</span>}
          <div id={titleId} className="flex min-w-0 flex-1 items-baseline gap-2">
            <span className="truncate text-ink text-title">{title}</span>
            {subtitle && <span className="min-w-0 flex-1 truncate text-muted text-small">{subtitle}</span>}
          </div>
          {headerExtra}
          <IconButton label="닫기" onClick={onClose}>
            <X />
          </IconButton>
        </header>
        <div className={bodyClassName}>{children}</div>
        {footer && <footer className="flex min-h-14 shrink-0 items-center justify-end gap-2 border-line border-t px-4">{footer}</footer>}
      </div>
    </div>
  )
}
