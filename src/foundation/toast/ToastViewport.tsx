import { createPortal } from 'react-dom'
import { classes } from '~/foundation/kit/classes'
import { useIsNarrow } from '~/foundation/viewport'
import { useShownToasts } from './leaving-toasts'
import { PhoneToast, WideToast } from './ToastItem'

/** Draws the window's toasts. Mounted once in every window that shows them. */
export function ToastViewport() {
  const narrow = useIsNarrow()
  const shown = useShownToasts(narrow ? 200 : 180)
  if (shown.length === 0) return null
  const Card = narrow ? PhoneToast : WideToast
  return createPortal(
    <section
      aria-label="알림"
      className={classes(
        'pointer-events-none fixed z-toast flex gap-2',
        // Reversed, so that the newest card comes first on the phone and the oldest sits lowest on wide screens.
        narrow
          ? 'inset-x-3 top-[calc(var(--spacing-safe-top)+8px)] flex-col-reverse items-center justify-end'
          : 'scrollbar-none right-4 bottom-4 max-h-[calc(100dvh-32px)] max-w-96 flex-col-reverse overflow-y-auto',
      )}
    >
      {shown.map(({ item, leaving }) => (
        <Card key={item.id} item={item} leaving={leaving} />
      ))}
    </section>,
    document.body,
  )
}
