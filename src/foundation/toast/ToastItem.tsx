/*
 * Draws one toast as a card, in a wide layout or a phone layout that share their text and buttons.
 * The close button, the action and, on the phone, an upward swipe all end in dismissToast with the
 * item's id. That only asks for the toast to go: the card itself plays its way out when its parent
 * renders it again with leaving set.
 */
import { X } from 'lucide-react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { Button } from '~/foundation/kit/buttons/Button'
import { CopyButton } from '~/foundation/kit/buttons/CopyButton'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { RepeatPill } from '~/foundation/kit/marks/RepeatPill'
import { bringIntoView } from '~/foundation/scrolling/bring-into-view'
import { scrollOrSwipe, useSwipeUp } from './swipe-up'
import { dismissToast, type ToastItemRecord } from './toast'
import { toastLevelStyles } from './toast-levels'

interface ToastCardProps {
  item: ToastItemRecord
  /**
   * True while a dismissed toast is kept for its exit animation. The card is inert then, so it
   * takes no second press or focus.
   */
  leaving: boolean
}

/**
 * Only an error gets the alert role, which screen readers announce at once; the other levels are a
 * status and wait their turn. The level's tint goes unused here, as the icon has no badge.
 */
export function WideToast({ item, leaving }: ToastCardProps) {
  const { Icon, strokeWidth, ink } = toastLevelStyles[item.level]
  const texts = useKitTexts()
  return (
    <div
      ref={bringIntoView}
      role={item.level === 'error' ? 'alert' : 'status'}
      inert={leaving}
      className={classes(
        'pointer-events-auto flex min-w-75 shrink-0 items-start gap-2.5 rounded-12 bg-sheet py-3 pr-2.5 pl-3.5 shadow-3',
        leaving ? 'animate-toast-out' : 'animate-toast-in',
      )}
    >
      <Icon size={18} strokeWidth={strokeWidth} className={classes('mt-0.5', ink)} />
      <div className="min-w-0 flex-1">
        <ToastText item={item} tallest="max-h-vh-40" />
        <ToastButtons item={item} />
      </div>
      <IconButton label={texts.close} size="small" stacked onClick={() => dismissToast(item.id)}>
        <X />
      </IconButton>
    </div>
  )
}

/** Can be pushed up and away. */
export function PhoneToast({ item, leaving }: ToastCardProps) {
  const { Icon, strokeWidth, ink, tint } = toastLevelStyles[item.level]
  const texts = useKitTexts()
  // The card moves by 0.9 of the finger's way and goes beyond 36 pixels: a finger 40 up has moved
  // it 36 and dismisses it, one 30 up lets it spring back. The card's touch-none class keeps the
  // browser from taking the gesture for scrolling.
  const swipe = useSwipeUp(() => dismissToast(item.id))
  return (
    <div
      {...swipe}
      role={item.level === 'error' ? 'alert' : 'status'}
      inert={leaving}
      className={classes(
        'pointer-events-auto flex w-full touch-none select-none items-start gap-3 rounded-16 bg-sheet p-3 shadow-3 transition-[translate] duration-move ease-move',
        leaving ? 'animate-phone-toast-out' : 'animate-phone-toast-in',
      )}
    >
      <div className={classes('grid size-9 shrink-0 place-items-center rounded-full', tint, ink)}>
        <Icon size={20} strokeWidth={strokeWidth} />
      </div>
      <div className="min-w-0 flex-1 self-center">
        <ToastText item={item} tallest="max-h-vh-38" />
        <ToastButtons item={item} />
      </div>
      <IconButton label={texts.close} className="rounded-full" stacked onClick={() => dismissToast(item.id)}>
        <X />
      </IconButton>
    </div>
  )
}

/**
 * The message is keyed by its own text, so a changed message mounts a new paragraph and
 * scrollOrSwipe measures it again; as a stable ref it would not run otherwise. The class in
 * tallest caps the height, which is what makes a long text scroll.
 */
function ToastText({ item, tallest }: { item: ToastItemRecord; tallest: string }) {
  // Stands in one place only: beside the title, or beside the message when there is no title.
  const repeats = <RepeatPill count={item.count} />
  return (
    <>
      {item.title && (
        <div className="flex items-center gap-2">
          <span className="line-clamp-2 min-w-0 font-semibold text-ink">{item.title}</span>
          {repeats}
        </div>
      )}
      <div className="flex items-start gap-2">
        <p key={item.message} ref={scrollOrSwipe} className={classes('min-w-0 overflow-y-auto whitespace-pre-wrap text-soft', tallest)}>
          {item.message}
        </p>
        {!item.title && repeats}
      </div>
    </>
  )
}

function ToastButtons({ item }: { item: ToastItemRecord }) {
  const { action } = item
  // Without this an empty row would still add its top margin.
  if (!action && !item.copyable) return null
  const act = () => {
    try {
      action?.onClick()
    } catch (error) {
      console.error('[toast] action failed', error)
    }
    // Outside the try, so the card closes even when the action throws. Copying, by contrast, does
    // not dismiss it here.
    dismissToast(item.id)
  }
  return (
    <div className="mt-2 flex gap-2">
      {action && (
        <Button size="small" onClick={act}>
          {action.label}
        </Button>
      )}
      {item.copyable && <CopyButton className="border-line-strong text-soft" text={item.message} />}
    </div>
  )
}
