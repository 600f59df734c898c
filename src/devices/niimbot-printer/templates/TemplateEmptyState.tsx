/*
 * Shows an empty state whose one button calls onNewLabel; it keeps no state, and opening the
 * separate window that the tooltip speaks of is left to the caller.
 */
import { Plus, Printer } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Tooltip } from '~/foundation/kit/popups/Tooltip'
import { EmptyState } from '~/foundation/kit/states/EmptyState'

export function TemplateEmptyState({ onNewLabel }: { onNewLabel(): void }) {
  return (
    <EmptyState
      icon={<Printer size={20} />}
      title="새 라벨"
      description="텍스트 · QR · 이미지"
      action={
        <Tooltip text="별도 윈도우에서 디자이너 열림">
          <Button icon={<Plus size={14} />} onClick={onNewLabel}>
            새 라벨 만들기
          </Button>
        </Tooltip>
      }
    />
  )
}
