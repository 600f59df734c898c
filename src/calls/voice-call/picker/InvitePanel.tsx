/*
 * Frames the content it is given as a dialog over the whole window, with a title bar and an
 * optional footer. The layer and the close button share one onClose, so the parent handles both in
 * the same way.
 */
import { X } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Layer } from '~/foundation/kit/layers/Layer'

interface InvitePanelProps {
  icon: ReactNode
  title: string
  /**
   * Anything falsy leaves out the bar together with its padding.
   */
  footer: ReactNode
  onClose(): void
  children: ReactNode
}

/** Fills the small window of a call while somebody is being invited. */
export function InvitePanel({ icon, title, footer, onClose, children }: InvitePanelProps) {
  const titleId = useId()
  // The no-drag region keeps presses on the panel from moving the window where the area beneath is
  // draggable.
  return (
    <Layer kind="modal" onClose={onClose}>
      <div
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
        tabIndex={-1}
        className="dark-window fixed inset-0 flex animate-fade-in flex-col gap-2 p-4 outline-none [-webkit-app-region:no-drag]"
      >
        <header className="flex shrink-0 items-center gap-2 text-ink">
          {icon}
          <h2 id={titleId} className="min-w-0 flex-1 truncate text-title">
            {title}
          </h2>
          <IconButton label="닫기" onClick={onClose}>
            <X />
          </IconButton>
        </header>
        {children}
        {footer && <footer className="flex shrink-0 pt-1">{footer}</footer>}
      </div>
    </Layer>
  )
}
