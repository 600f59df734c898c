import { X } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'

interface UnreadDividerProps {
  count: number
  onDismiss?: () => void
}

export function UnreadDivider({ count, onDismiss }: UnreadDividerProps) {
  return (
    <div className="flex items-center gap-2 px-5 pt-3 font-semibold text-accent-ink text-small narrow:px-4">
      {/* biome-ignore lint/a11y/useSemanticElements: a rule cannot hold the text */}
      <div role="separator" aria-label={`${count}개의 새 메시지 시작`} className="flex flex-1 items-center gap-2">
        <span>
          새 메시지 <span>{count}</span>
        </span>
        <span className="h-px flex-1 bg-accent-line" />
      </div>
      {onDismiss && (
        <IconButton label="새 메시지 표시 닫기" {...tooltip('닫기')} size="small" onClick={onDismiss}>
          <X />
        </IconButton>
      )}
    </div>
  )
}
