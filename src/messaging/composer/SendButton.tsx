/*
 * Draws the round-cornered send button with its three looks: grey and disabled, lit with an arrow,
 * and lit with a spinner while a message is under way. Its tooltip names the keys that send.
 */
import { ArrowUp } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { SendKeyMode } from './send-key'

interface SendButtonProps {
  canSend: boolean
  isSending: boolean
  sendKeyMode: SendKeyMode
  isTouch: boolean
  onClick(): void
}

/**
 * On touch no keys are named. Otherwise the wording follows the mode, and anything but 'mod-enter'
 * is described as Enter sending.
 */
function sendHint(mode: SendKeyMode, isTouch: boolean): string {
  if (isTouch) return '전송'
  return mode === 'mod-enter' ? '전송 (⌘/Ctrl+Enter · Enter 줄바꿈)' : '전송 (Enter · Shift+Enter 줄바꿈)'
}

export function SendButton({ canSend, isSending, sendKeyMode, isTouch, onClick }: SendButtonProps) {
  // The composer's canSend turns false during sending, so isSending is added to keep the button
  // lit and enabled behind the spinner. A click in that time still calls onClick.
  const isLit = canSend || isSending
  return (
    <button
      type="button"
      aria-label="메시지 전송"
      aria-busy={isSending || undefined}
      {...tooltip(sendHint(sendKeyMode, isTouch))}
      disabled={!isLit}
      onClick={onClick}
      className={classes(
        'ml-auto grid size-8 shrink-0 place-items-center rounded-8 transition-colors narrow:size-10 narrow:rounded-12',
        isLit ? 'bg-accent text-white hover:bg-accent-hover active:bg-accent-press' : 'bg-well text-faint',
      )}
    >
      {isSending ? <Spinner size={16} /> : <ArrowUp size={18} />}
    </button>
  )
}
