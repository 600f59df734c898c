import { X } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { IconButton } from '../buttons/IconButton'
import { Layer } from '../layers/Layer'

interface PageDialogProps {
  title: string
  onClose(): void
  /** Fills the dialog below its header and scrolls by itself. */
  children: ReactNode
}

/** A dialog with pages of its own, such as the settings; on the narrow layout it takes the whole screen. */
export function PageDialog({ title, onClose, children }: PageDialogProps) {
  const titleId = useId()
  const close = () => {
    // Fields that save when they are left must notice it, also when a key closes the dialog.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    onClose()
  }
  return (
    <Layer kind="modal" onClose={close}>
      <div className="fixed inset-0 flex items-center justify-center p-5 narrow:p-0">
        <div aria-hidden="true" className="absolute inset-0 animate-fade-in bg-backdrop backdrop-blur-[2px]" onClick={close} />
        <div
          role="dialog"
          aria-modal="true"
          aria-labelledby={titleId}
          tabIndex={-1}
          className="relative flex h-130 max-h-full w-190 max-w-full animate-card-in flex-col overflow-hidden rounded-12 bg-sheet shadow-4 outline-none narrow:size-full narrow:rounded-none narrow:pt-safe-top narrow:pb-safe-bottom"
        >
          <header className="flex h-12 shrink-0 items-center justify-between border-line border-b pr-3 pl-5 narrow:pr-2 narrow:pl-4">
            <h2 id={titleId} className="text-ink text-title">
              {title}
            </h2>
            <IconButton label="닫기" onClick={close}>
              <X />
            </IconButton>
          </header>
          {children}
        </div>
      </div>
    </Layer>
  )
}
