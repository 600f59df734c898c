/*
 * Shows a ringing call as a modal dialog and turns clicks, key presses and waiting into onAccept
 * or onReject. One effect, tied to call_id, starts the tone, the timer and a key listener on the
 * window, and its cleanup ends all three together. Key presses are judged by the functions of
 * answer-key, which get the press and how long it has rung; Escape is otherwise left to the layer,
 * whose onClose is onReject. Nothing here remembers that the call was answered: it rings until the
 * parent removes the dialog or passes another call_id.
 */
import { Phone, PhoneIncoming, PhoneOff } from 'lucide-react'
import { type ReactNode, useEffect, useEffectEvent, useId, useRef } from 'react'
import { classes } from '~/foundation/kit/classes'
import { Layer } from '~/foundation/kit/layers/Layer'
import { LetterAvatar } from '../LetterAvatar'
import { acceptsCall, isTyping } from './answer-key'
import { startRingTone } from './ring-tone'

interface IncomingCallModalProps {
  /** Another one rings anew. */
  call_id: string
  caller_tag: string
  caller_name?: string
  channel_slug?: string
  /**
   * Above 1 the headline names a group call and this number: 3 gives "그룹 음성통화 · 3명", 1 the plain
   * line for a single caller.
   */
  participants_count: number
  onAccept(): void
  onReject(): void
}

/**
 * Counted anew for each call_id. Running out goes through onReject, so the parent cannot tell it
 * from a click on the reject button.
 */
const autoRejectMs = 30_000

/** Rings until it is answered. The focus stays where the user was typing; Enter and Escape answer from there too. */
export function IncomingCallModal(props: IncomingCallModalProps) {
  const { call_id, caller_tag, caller_name, channel_slug, participants_count, onReject } = props
  const reject = useRef<HTMLButtonElement>(null)
  const titleId = useId()
  // Effect events call the callbacks of the latest render. As plain dependencies of the effect,
  // new functions from the parent would restart the tone and the thirty seconds.
  const accept = useEffectEvent(props.onAccept)
  const giveUp = useEffectEvent(onReject)

  // biome-ignore lint/correctness/useExhaustiveDependencies(call_id): another call rings anew
  useEffect(() => {
    const ringing = startRingTone()
    const timer = setTimeout(() => giveUp(), autoRejectMs)
    // A monotonic clock, so that a change of the system time does not alter how long the call
    // seems to have rung.
    const since = performance.now()
    const listening = new AbortController()
    // Before the field that has the focus, which is not to hear the answer.
    const answer = (press: KeyboardEvent) => {
      const ringingMs = performance.now() - since
      // The layer would reject the call.
      if (press.key === 'Escape' && isTyping(press, ringingMs)) return press.stopImmediatePropagation()
      // Enter on the focused reject button has to stay that button's click; taken here it would
      // accept the call being declined.
      if (press.target === reject.current || !acceptsCall(press, ringingMs)) return
      // With the accept button focused, Enter would also click it and call onAccept a second time.
      press.preventDefault()
      press.stopImmediatePropagation()
      accept()
    }
    // Capturing on the window comes before the handlers of the elements below it, which is what
    // lets stopImmediatePropagation keep the press from them.
    window.addEventListener('keydown', answer, { capture: true, signal: listening.signal })
    return () => {
      ringing.stop()
      clearTimeout(timer)
      listening.abort()
    }
  }, [call_id])

  const name = caller_name || caller_tag
  return (
    <Layer kind="modal" focus="stay" onClose={onReject}>
      <div className="fixed inset-0 grid place-items-center p-5">
        <div aria-hidden="true" className="absolute inset-0 animate-fade-in bg-backdrop backdrop-blur-[2px]" />
        <div
          role="dialog"
          aria-modal="true"
          aria-labelledby={titleId}
          tabIndex={-1}
          className="relative flex w-full max-w-95 animate-card-in flex-col items-center rounded-12 bg-sheet px-5 pt-6 pb-5 text-center shadow-4 outline-none"
        >
          {/* Spoken at once, since the focus stays away. The buttons stand above its last line, but are no part of it. */}
          <div role="alert" className="contents">
            <p className="flex items-center gap-1.5 font-medium text-emerald-700 text-small">
              <PhoneIncoming size={14} className="motion-safe:animate-pulse" />
              {participants_count > 1 ? `그룹 음성통화 · ${participants_count}명` : '걸려오는 음성통화'}
            </p>
            <LetterAvatar name={name} className="mt-5 size-18 text-display" />
            <h2 id={titleId} className="mt-3 max-w-full truncate text-heading text-ink">
              {name}
            </h2>
            {channel_slug && <p className="max-w-full truncate text-muted">#{channel_slug}</p>}
            <p className="order-last mt-5 text-muted text-small">Enter 수락 · Esc 거절</p>
          </div>
          <div className="mt-6 flex gap-14">
            <AnswerButton ref={reject} label="거절" look="bg-rose-600 hover:bg-rose-700" onClick={onReject}>
              <PhoneOff size={22} />
            </AnswerButton>
            <AnswerButton label="수락" look="bg-emerald-700 hover:bg-emerald-800" onClick={props.onAccept}>
              <Phone size={22} />
            </AnswerButton>
          </div>
        </div>
      </div>
    </Layer>
  )
}

interface AnswerButtonProps {
  /**
   * Lets the dialog compare the reject button with the target of a key press.
   */
  ref?: React.Ref<HTMLButtonElement>
  label: string
  look: string
  onClick(): void
  children: ReactNode
}

/**
 * The visible caption is hidden from screen readers because aria-label already says the same word.
 */
function AnswerButton({ ref, label, look, onClick, children }: AnswerButtonProps) {
  return (
    <div className="flex flex-col items-center gap-1.5 text-small text-soft">
      <button
        ref={ref}
        type="button"
        aria-label={label}
        onClick={onClick}
        className={classes('grid size-14 place-items-center rounded-full text-white transition-colors', look)}
      >
        {children}
      </button>
      <span aria-hidden="true">{label}</span>
    </div>
  )
}
