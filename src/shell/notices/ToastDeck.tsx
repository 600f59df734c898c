/*
 * Draws the newest notice as a full card, with the edges of empty sheets below it for the others.
 * It relies on the list being newest first, and passes the clicks of the card on as opening or
 * closing the whole pile.
 */
import type { NotificationBanner } from '~/platform/notices/notice-list'
import { toastStackLimits } from './stack-limits'
import { ToastCard } from './ToastCard'

interface ToastDeckProps {
  notices: NotificationBanner[]
  onOpen(): void
  onCloseAll(): void
}

/** The newest notice on top of a pile that hints at the others. */
export function ToastDeck({ notices, onOpen, onCloseAll }: ToastDeckProps) {
  const [newest] = notices
  if (!newest) return null
  // Reversed so that the deepest sheet is drawn first and nearer ones lie over it. Three notices
  // with room for two layers give 2, 1; layer 1 is inset by 8 pixels at opacity 0.82.
  const layers = Array.from({ length: Math.min(toastStackLimits.layers, notices.length - 1) }, (_, index) => index + 1).reverse()
  return (
    <div className="relative isolate pb-2.5">
      {layers.map((layer) => (
        <div
          key={layer}
          className="absolute h-5 rounded-12 bg-sheet shadow-2 narrow:rounded-[14px]"
          style={{ insetInline: 8 * layer, bottom: 10 - 6 * layer, opacity: 1 - 0.18 * layer }}
        />
      ))}
      <ToastCard key={newest.ids[0]} notice={newest} deckSize={notices.length} onChoose={onOpen} onClose={onCloseAll} />
    </div>
  )
}
