import { Pin } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'

interface PinButtonProps {
  isPinned: boolean
  /** Names the button while nothing is pinned. */
  label: string
  question: string
  consequence: string
  onConfirm(wasPinned: boolean): Promise<void>
}

/** Pins a message to the top of its conversation or releases it, after a question. */
export function PinButton({ isPinned, label, question, consequence, onConfirm }: PinButtonProps) {
  // The pin changes while the question still waits for the server, and must not change the question.
  const [wasPinned, setWasPinned] = useState(isPinned)
  return (
    <ConfirmPopover
      variant="default"
      title={wasPinned ? '고정을 해제할까요?' : question}
      description={wasPinned ? '채널 상단 고정 목록에서 제거됩니다.' : consequence}
      confirmLabel={wasPinned ? '고정 해제' : '고정'}
      onConfirm={() => onConfirm(wasPinned)}
    >
      <IconButton size="small" label={isPinned ? '고정 해제' : label} active={isPinned} onClick={() => setWasPinned(isPinned)}>
        <Pin />
      </IconButton>
    </ConfirmPopover>
  )
}
