import { Pencil } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { CopiedMark } from '~/foundation/kit/marks/CopiedMark'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'

interface MessageMemoLineProps {
  memo: string
  canMemo: boolean
  /** The memo was copied a moment ago. */
  copied: boolean
  onCopy(): void
  onEdit(): void
}

/** Beside the memo, below the sender's picture, so that no text moves when they appear; fingers always have them. */
const toolsClass = 'row-control flex narrow:-my-1 narrow:-ml-2.5 not-narrow:absolute not-narrow:right-full not-narrow:-top-px'

const textClass = 'block min-w-0 whitespace-pre-wrap border-amber-200 border-l-2 pl-2.5 text-left text-soft italic'

/** The user's private note below its message. */
export function MessageMemoLine({ memo, canMemo, copied, onCopy, onEdit }: MessageMemoLineProps) {
  return (
    <div className="has-row-controls relative mt-1 flex w-fit max-w-170 items-start narrow:items-center">
      <div className={toolsClass}>
        <IconButton size="small" label="메모 복사" onClick={onCopy}>
          <CopiedMark copied={copied} />
        </IconButton>
        {canMemo && (
          <IconButton size="small" label="메모 편집" onClick={onEdit}>
            <Pencil />
          </IconButton>
        )}
      </div>
      {canMemo ? (
        <button type="button" onClick={onEdit} {...tooltip('나만 보는 메모 · 클릭하여 편집')} className={textClass}>
          {memo}
        </button>
      ) : (
        <p {...tooltip('나만 보는 메모')} className={textClass}>
          {memo}
        </p>
      )}
    </div>
  )
}
