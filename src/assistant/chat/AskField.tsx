/*
 * A growing text field with a send button, for questions to the assistant. It keeps no text
 * itself: typing goes out through `onChange` and comes back as `text`, so clearing the field after
 * a question is up to the owner. Enter and the button both end in `onAsk`.
 */
import { ArrowUp } from 'lucide-react'
import type { Ref } from 'react'
import { classes } from '~/foundation/kit/classes'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { GrowingTextArea } from '~/foundation/kit/fields/GrowingTextArea'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { useIsNarrow } from '~/foundation/window/viewport'

interface AskFieldProps {
  /** The text itself, for the focus. */
  ref?: Ref<HTMLTextAreaElement>
  text: string
  placeholder: string
  /** A question is under way. */
  busy: boolean
  /** There is nobody to ask. */
  disabled: boolean
  /** Nothing can be typed either. */
  locked?: boolean
  /** Tooltip of the button. */
  tip?: string
  onChange(text: string): void
  onAsk(): void
}

const usualTip = '보내기 (Enter · Shift+Enter 줄바꿈)'

/**
 * `disabled` stops only the button, so a question can be typed before anyone can answer; `locked`
 * is what disables the text area.
 */
export function AskField({ ref, text, placeholder, busy, disabled, locked, tip = usualTip, onChange, onAsk }: AskFieldProps) {
  // On a phone that would call up the keyboard.
  const takesFocus = !useIsNarrow()
  // Applies to the button and its colours. Text of spaces alone, such as `"  "`, trims to nothing
  // and can't be sent with it.
  const canAsk = !busy && !disabled && text.trim() !== ''
  return (
    <div
      ref={keepClearOfCorner}
      className="flex items-end gap-1 rounded-12 border border-line-strong bg-sheet p-1 transition-colors focus-within:border-accent-focus narrow:rounded-16"
    >
      <GrowingTextArea
        autoFocus={takesFocus}
        ref={ref}
        disabled={locked}
        value={text}
        placeholder={placeholder}
        aria-label={placeholder}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={(event) => {
          // Shift+Enter returns here and keeps its usual effect, a line break.
          if (!isEnter(event) || event.shiftKey) return
          // Otherwise the key would also put a line break into the text.
          event.preventDefault()
          // Called without regard to `canAsk`, so the owner has to check whether a question may be
          // asked now.
          onAsk()
        }}
        className="block max-h-40 min-w-0 flex-1 overflow-y-auto px-2.5 py-1.25 text-ink text-reading caret-accent outline-none placeholder:text-muted narrow:py-2 narrow:text-[16px]"
      />
      <button
        type="button"
        aria-label="질문 보내기"
        aria-busy={busy || undefined}
        {...tooltip(tip)}
        disabled={!canAsk}
        onClick={onAsk}
        className={classes(
          'grid size-8 shrink-0 place-items-center rounded-8 transition-colors narrow:size-10 narrow:rounded-12',
          canAsk ? 'bg-accent text-white hover:bg-accent-hover active:bg-accent-press' : 'bg-well text-faint',
        )}
      >
        {busy ? <Spinner size={16} /> : <ArrowUp size={18} />}
      </button>
    </div>
  )
}
