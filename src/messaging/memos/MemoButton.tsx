/*
 * Draws a small icon button whose label and amber color tell whether a memo exists already; what a
 * click does is left to the caller.
 */
import { StickyNote } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'

/** Among the tools of a message. */
export function MemoButton({ hasMemo, onClick }: { hasMemo: boolean; onClick(): void }) {
  return (
    <IconButton
      size="small"
      label={hasMemo ? '나만 보는 메모 편집' : '나만 보는 메모 추가'}
      onClick={onClick}
      className={hasMemo ? 'text-amber-700!' : undefined}
    >
      <StickyNote />
    </IconButton>
  )
}
