/*
 * A tool button that looks pressed for as long as its action runs and a moment longer, so that
 * even an instant action gives visible feedback. The caller controls the busy, disabled and active
 * looks through props; the press effect is the button's own state.
 */
import { type ReactNode, useState } from 'react'
import { pause } from '~/foundation/async/pacing/pause'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'

const activeLooks = { emerald: 'bg-emerald-600 text-white', indigo: 'bg-indigo-500 text-white', rose: 'bg-rose-600 text-white' }

/** So long a press stays visible after its action has ended. */
const afterglowMs = 280

interface PlayerToolButtonProps {
  title: string
  onClick(): unknown
  busy?: boolean
  disabled?: boolean
  active?: boolean
  activeColor?: keyof typeof activeLooks
  children: ReactNode
}

export function PlayerToolButton(props: PlayerToolButtonProps) {
  const { title, onClick, busy = false, disabled = false, active = false, activeColor = 'emerald', children } = props
  // A count rather than a flag, because presses may overlap. With two instant actions 100 ms apart
  // it goes 1, 2, then 1 at 280 ms and 0 at 380 ms.
  const [presses, setPresses] = useState(0)
  const press = async () => {
    setPresses((count) => count + 1)
    // Accepts a plain value as well as a promise, and a rejected promise still leads on to the
    // decrement below.
    await Promise.allSettled([onClick()])
    await pause(afterglowMs)
    setPresses((count) => count - 1)
  }
  // aria-pressed takes the prop without its default: left undefined, the attribute is absent and
  // the button is not announced as a toggle.
  return (
    <button
      type="button"
      {...tooltip(title)}
      aria-pressed={props.active}
      aria-busy={busy || undefined}
      disabled={busy || disabled}
      onClick={() => void press()}
      className={classes(
        'inline-flex h-8 min-w-8 shrink-0 items-center justify-center gap-1.5 rounded-8 px-3 font-semibold text-small transition-[color,background-color,scale] disabled:opacity-50',
        presses > 0 && 'scale-95',
        active ? activeLooks[activeColor] : 'text-soft enabled:hover:bg-hover enabled:active:bg-press',
      )}
    >
      {busy ? <Spinner /> : children}
    </button>
  )
}
