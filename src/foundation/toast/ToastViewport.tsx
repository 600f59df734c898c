import { createPortal } from 'react-dom'
import { classes } from '~/foundation/kit/classes'
import { useIsNarrow } from '~/foundation/window/viewport'
import { inCorner } from './corner'
import { useShownToasts } from './leaving-toasts'
import { PhoneToast, WideToast } from './ToastItem'

interface ToastViewportProps {
  /** For a small window, whose foot is where people read and press. On the phone toasts always stand at the top. */
  atTop?: boolean
}

/** Renders the window's toasts. Mounted once in every window that shows them. */
export function ToastViewport({ atTop: wantsTop = false }: ToastViewportProps) {
  const atTop = useIsNarrow() || wantsTop
  const shown = useShownToasts(atTop ? 200 : 180)
  if (shown.length === 0) return null
  const Card = atTop ? PhoneToast : WideToast
  return createPortal(
    <section
      // A box of its own for each layout, since only the wide one stands in the corner.
      key={atTop ? 'top' : 'corner'}
      ref={atTop ? undefined : inCorner.toasts}
      aria-label="알림"
      className={classes(
        'pointer-events-none fixed z-toast flex',
        // Reversed, so that the newest card comes first at the top, and the oldest sits lowest in the corner.
        atTop
          ? // An error stays until it is closed, so it keeps off the page's header, buttons and tabs: three rows at most.
            'inset-x-3 top-[calc(var(--spacing-safe-top)+152px)] flex-col-reverse items-center justify-end'
          : 'scrollbar-none right-0 w-108 max-w-full flex-col-reverse overflow-y-auto p-4 pl-8',
      )}
    >
      {shown.map(({ item, leaving }) => (
        // The room of a leaving card closes under it, so that the others don't jump.
        <div
          key={item.id}
          className={classes('grid w-full shrink-0 grid-cols-1 justify-items-center not-first:pb-2', leaving && 'animate-close-gap')}
        >
          <div className="min-h-0 w-full max-w-md [-webkit-app-region:no-drag]">
            <Card item={item} leaving={leaving} />
          </div>
        </div>
      ))}
    </section>,
    document.body,
  )
}
