/*
 * Shows a controlled field for the user's wish, with a counter and buttons to generate or leave.
 * The text and the busy state belong to the owner: typing goes up through one callback and comes
 * back as a prop, and generating is only requested here. The close icon leaves the text alone,
 * while the cancel button empties it first.
 */
import { X } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { isCommandEnter } from '~/foundation/kit/fields/enter-key'
import { focusAtEnd } from '~/foundation/kit/fields/focus-at-end'
import { TextArea } from '~/foundation/kit/fields/TextArea'

/**
 * Counted in UTF-16 units, by the cut and the counter alike. Longer input is shortened, not
 * refused: of 1300 pasted units the first 1200 stay.
 */
const directionMaxLength = 1200

interface DirectionBoxProps {
  text: string
  /**
   * Gets the whole new text, already cut to the maximum length.
   */
  onChange(text: string): void
  isGenerating: boolean
  /**
   * Carries no text, so the owner generates from the value it holds itself.
   */
  onGenerate(): void
  /** The text is kept for the next time. */
  onClose(): void
}

/** Asks what the reply is to be like, before the assistant writes it. */
export function DirectionBox({ text, onChange, isGenerating, onGenerate, onClose }: DirectionBoxProps) {
  const onKeyDown = (event: KeyboardEvent) => {
    if (!isCommandEnter(event)) return
    // Keeps the key press from also acting on the field, which would change the wish just as it is
    // sent.
    event.preventDefault()
    onGenerate()
  }
  return (
    <section aria-label="답변 방향 확인" className="mt-2 rounded-8 border border-line p-3">
      <header className="flex items-start gap-2">
        <div className="flex-1">
          <h3 className="font-semibold text-ink">답변 방향 확인</h3>
          <p className="text-small text-soft">
            원문, 최근 답글, 채널 맥락을 참고해 초안을 만듭니다. 원하는 톤이나 포함할 내용을 적어주세요.
          </p>
        </div>
        <IconButton size="small" label="AI 답변 요청 닫기" onClick={onClose} className="-mt-1 -mr-1">
          <X />
        </IconButton>
      </header>
      <TextArea
        ref={focusAtEnd}
        aria-label="답변 방향"
        rows={3}
        className="mt-2"
        placeholder="예: 원인 후보와 다음 조치만 짧게 / 더 정중하게 / 고객에게 보낼 문장으로"
        disabled={isGenerating}
        value={text}
        onChange={(event) => onChange(event.target.value.slice(0, directionMaxLength))}
        onKeyDown={onKeyDown}
      />
      <div className="mt-2 flex items-center gap-2">
        <span className="flex-1 text-muted text-small">
          {text.length}/{directionMaxLength}
        </span>
        <Button
          variant="plain"
          onClick={() => {
            // Without this the wish would be back at the next opening, as it is after the close
            // icon.
            onChange('')
            onClose()
          }}
        >
          취소
        </Button>
        <Button busy={isGenerating} onClick={onGenerate}>
          생성
        </Button>
      </div>
    </section>
  )
}
