import { ArrowLeft, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconButton } from '../buttons/IconButton'
import { classes } from '../classes'
import { Layer } from '../layers/Layer'
import { closeByClickBeside } from '../layers/typed-text'
import { tooltip } from '../popups/tooltip-layer'

interface PageDialogProps {
  title: string
  onClose(): void
  /** The accessible name, where it is to stay while the title follows the page. */
  label?: string
  /** Before the title, while there is no way back. */
  icon?: ReactNode
  /** The way back from an inner page. */
  back?: { label: string; onBack(): void }
  /** Muted, beside the title; on the narrow layout below it. */
  note?: string
  /** Before the close button. */
  actions?: ReactNode
  /** Classes for its width and height on the wide layout. */
  size?: string
  /** False leaves only the close button and the backdrop: neither Escape nor the phone's back button closes it. */
  closeOnKeys?: boolean
  /** Fills the dialog below its header and scrolls by itself. */
  children: ReactNode
}

/** A dialog with pages of its own, such as the settings; on the narrow layout it takes the whole screen. */
export function PageDialog(props: PageDialogProps) {
  const { title, onClose, label, icon, back, note, actions, size = 'h-130 max-h-full w-190', closeOnKeys = true, children } = props
  const close = () => {
    // Fields that save when they are left must notice it, also when a key closes the dialog.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    onClose()
  }
  return (
    <Layer kind="modal" onClose={closeOnKeys ? close : undefined}>
      <div className="fixed inset-0 flex items-center justify-center p-5 narrow:p-0">
        <div
          aria-hidden="true"
          className="absolute inset-0 animate-fade-in bg-backdrop backdrop-blur-[2px]"
          {...closeByClickBeside(close)}
        />
        <div
          role="dialog"
          aria-modal="true"
          aria-label={label ?? title}
          tabIndex={-1}
          className={classes(
            'relative flex max-w-full animate-card-in flex-col overflow-hidden rounded-12 bg-sheet shadow-4 outline-none',
            'narrow:size-full narrow:max-h-full narrow:rounded-none narrow:pt-safe-top narrow:pb-safe-bottom',
            size,
          )}
        >
          <header className="flex h-12 shrink-0 items-center gap-2 border-line border-b pr-3 pl-5 narrow:pr-2 narrow:pl-4">
            {back ? (
              <IconButton label={back.label} className="-ml-2" onClick={back.onBack}>
                <ArrowLeft />
              </IconButton>
            ) : (
              icon && <span className="shrink-0 text-accent">{icon}</span>
            )}
            <div className="flex min-w-0 flex-1 items-baseline gap-x-2 narrow:flex-col narrow:items-stretch">
              <h2 className="truncate text-ink text-title" {...tooltip(back && title)}>
                {title}
              </h2>
              {note && <p className="truncate text-muted text-small narrow:text-caption">{note}</p>}
            </div>
            {actions}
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
