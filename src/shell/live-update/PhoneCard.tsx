/*
 * Lays out a titled card with a symbol, body and buttons, fixed 12px above the safe area at the
 * bottom. Cards share that spot, so inFront decides which one covers the other.
 */
import { type ReactNode, useId } from 'react'
import { classes } from '~/foundation/kit/classes'
import { Overlay } from '~/foundation/kit/layers/Overlay'

interface PhoneCardProps {
  /**
   * Decoration only: it is hidden from screen readers, so the title must make sense alone.
   */
  symbol: string
  title: string
  buttons: ReactNode
  /** Above other such cards. */
  inFront?: boolean
  children: ReactNode
}

/** News about the app itself, at the bottom of the phone's screen. */
export function PhoneCard({ symbol, title, buttons, inFront = false, children }: PhoneCardProps) {
  // Two cards can be mounted at once, and each needs its own id for its label.
  const titleId = useId()
  return (
    <Overlay>
      <section
        aria-labelledby={titleId}
        className={classes(
          'fixed inset-x-3 bottom-[calc(var(--spacing-safe-bottom)+12px)] mx-auto max-w-md animate-toast-in rounded-16 bg-sheet p-4 shadow-3',
          inFront ? 'z-toast' : 'z-modal',
        )}
      >
        <h2 id={titleId} className="flex items-center gap-2 text-ink text-title">
          <span aria-hidden="true">{symbol}</span>
          {title}
        </h2>
        <div className="mt-2 text-reading text-soft">{children}</div>
        <div className="mt-3 flex justify-end gap-2">{buttons}</div>
      </section>
    </Overlay>
  )
}
