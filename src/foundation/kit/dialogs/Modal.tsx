import { X } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { useIsNarrow } from '~/foundation/window/viewport'
import { keepClearOfCorner } from '../../toast/corner'
import { IconButton } from '../buttons/IconButton'
import { classes } from '../classes'
import { reachWithKeys } from '../layers/focus'
import { Layer } from '../layers/Layer'
import { HeldWhileLeaving, useDelayedUnmount } from '../layers/presence'
import { closeByClickBeside } from '../layers/typed-text'

const widths = { sm: 360, md: 440, lg: 560 }

const iconTints = {
  default: 'bg-indigo-50 text-indigo-600',
  danger: 'bg-rose-50 text-rose-600',
  success: 'bg-emerald-50 text-emerald-600',
}

export type DialogVariant = keyof typeof iconTints

export interface ModalProps {
  open: boolean
  onClose(): void
  title?: ReactNode
  /** The accessible name of a dialog that has no `title`. */
  label?: string
  description?: ReactNode
  icon?: ReactNode
  /** The body, which scrolls on its own. */
  children?: ReactNode
  /** A right-aligned row under a rule. */
  footer?: ReactNode
  /** One of the usual widths, or one in pixels. */
  size?: keyof typeof widths | number
  /** Hangs from above, so that a search field stays in place while what it finds changes. */
  fromTop?: boolean
  /** A click beside it closes it, but never over text that was typed there. */
  closeOnBackdrop?: boolean
  closeOnEsc?: boolean
  /** Nothing closes it while it saves. */
  busy?: boolean
  /** But Escape does: what it has set off goes on without it. */
  escapeWhileBusy?: boolean
  /** Tints the icon. */
  variant?: DialogVariant
  /** A red frame over a red backdrop, for what may be an attack. */
  alarm?: boolean
  showCloseButton?: boolean
  /** For a dialog that is translated wherever it opens. */
  closeLabel?: string
  bodyClassName?: string
}

/** How long the dialog stays after closing, to fade out (wide) or slide down (narrow). */
const leaveMs = { wide: 140, narrow: 260 }

const stayOpen = () => undefined

/** A dialog over the page: a centred card, or a bottom sheet on the narrow layout. */
export function Modal(given: ModalProps) {
  const props = given.busy ? { ...given, onClose: stayOpen } : given
  const narrow = useIsNarrow()
  const onScreen = useDelayedUnmount(props.open, narrow ? leaveMs.narrow : leaveMs.wide)
  if (!onScreen) return null
  return (
    <Layer kind="modal" open={props.open} onClose={given.escapeWhileBusy ? given.onClose : props.onClose} closeOnEsc={props.closeOnEsc}>
      <ModalFrame {...props} narrow={narrow} />
    </Layer>
  )
}

function ModalFrame({ narrow, ...props }: ModalProps & { narrow: boolean }) {
  const { open, onClose, closeOnBackdrop = true, size = 'md', fromTop = false, alarm = false } = props
  const titleId = useId()
  const descriptionId = useId()
  return (
    <div
      data-leaving={open ? undefined : ''}
      className={classes(
        'fixed inset-0 flex flex-col',
        narrow ? 'justify-end' : fromTop ? 'items-center px-5 pt-[calc(12*var(--vh))]' : 'items-center justify-center p-5',
      )}
    >
      <div
        aria-hidden="true"
        className={classes(
          'absolute inset-0 animate-fade-in backdrop-blur-[2px] in-data-leaving:animate-fade-out',
          alarm ? 'bg-rose-700/30' : 'bg-backdrop',
        )}
        {...closeByClickBeside(() => closeOnBackdrop && onClose())}
      />
      <div
        role="dialog"
        aria-modal="true"
        tabIndex={-1}
        aria-label={props.label}
        aria-labelledby={props.title ? titleId : undefined}
        aria-describedby={props.description ? descriptionId : undefined}
        className={classes(
          'relative flex w-full flex-col bg-sheet shadow-4 outline-none',
          alarm && 'border-2 border-rose-600',
          narrow
            ? 'max-h-[90%] animate-sheet-in rounded-t-16 pb-safe-bottom in-data-leaving:animate-sheet-out'
            : 'animate-card-in rounded-12 in-data-leaving:animate-card-out',
          !narrow && (fromTop ? 'max-h-vh-72' : 'max-h-full'),
        )}
        style={narrow ? undefined : { maxWidth: typeof size === 'number' ? size : widths[size] }}
      >
        {narrow && <div aria-hidden="true" className="mx-auto mt-2 h-1 w-9 shrink-0 rounded-full bg-line-strong" />}
        <HeldWhileLeaving leaving={!open}>
          <ModalContent {...props} titleId={titleId} descriptionId={descriptionId} />
        </HeldWhileLeaving>
      </div>
    </div>
  )
}

type ModalContentProps = ModalProps & { titleId: string; descriptionId: string }

function ModalContent({ titleId, descriptionId, ...props }: ModalContentProps) {
  const {
    onClose,
    title,
    description,
    icon,
    children,
    footer,
    variant = 'default',
    showCloseButton = true,
    closeLabel,
    bodyClassName,
  } = props
  const texts = useKitTexts()
  const hasHeader = Boolean(title || icon || showCloseButton)
  return (
    <>
      {hasHeader && (
        <header
          className={classes('relative flex shrink-0 items-start gap-3 px-5 pt-5 narrow:px-4 narrow:pt-3', children ? 'pb-3' : 'pb-5')}
        >
          {icon && <div className={classes('grid size-9 shrink-0 place-items-center rounded-full', iconTints[variant])}>{icon}</div>}
          <div className="min-w-0 flex-1 self-center pr-7">
            {title && (
              <h2 id={titleId} className="whitespace-pre-line text-ink text-title">
                {title}
              </h2>
            )}
            {description && (
              <div id={descriptionId} className="whitespace-pre-line text-soft">
                {description}
              </div>
            )}
          </div>
          {showCloseButton && (
            <div className="absolute top-4 right-3 narrow:top-1.5 narrow:right-2">
              <IconButton label={closeLabel ?? texts.close} disabled={props.busy} onClick={onClose}>
                <X />
              </IconButton>
            </div>
          )}
        </header>
      )}
      {children && (
        <div ref={reachWithKeys} className={classes('min-h-0 flex-1 overflow-y-auto px-5 pb-5 narrow:px-4', bodyClassName)}>
          {children}
        </div>
      )}
      {footer && (
        <footer ref={keepClearOfCorner} className="flex min-h-14 shrink-0 items-center justify-end gap-2 border-line border-t px-4 py-2.5">
          {footer}
        </footer>
      )}
    </>
  )
}
