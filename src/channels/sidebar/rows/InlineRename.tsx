import { type KeyboardEvent, useState } from 'react'
import { consumeEscape, isComposing } from '~/foundation/kit/layers/keys'

interface InlineRenameProps {
  name: string
  maxLength?: number
  /** Gets a new name, trimmed and not empty. */
  onRename(name: string): void
  /** After every end, with a new name or without. */
  onEnd(): void
}

/** Takes the place of a name while it is changed. Enter and leaving the field keep it, Escape does not. */
export function InlineRename({ name, maxLength, onRename, onEnd }: InlineRenameProps) {
  const [text, setText] = useState(name)
  const commit = () => {
    const trimmed = text.trim()
    onEnd()
    if (trimmed && trimmed !== name) onRename(trimmed)
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (isComposing(event.nativeEvent)) return
    if (event.key === 'Enter') commit()
    if (consumeEscape(event)) onEnd()
  }
  return (
    <input
      autoFocus
      aria-label="이름 변경"
      value={text}
      maxLength={maxLength}
      onChange={(event) => setText(event.target.value)}
      onFocus={(event) => event.target.select()}
      onBlur={commit}
      onKeyDown={onKeyDown}
      className="h-6 min-w-0 flex-1 rounded-6 bg-sheet px-2 text-ink text-small outline-2 outline-accent narrow:h-9 narrow:text-[16px]"
    />
  )
}
