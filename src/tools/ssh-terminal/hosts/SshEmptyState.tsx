import { Plus, SquareTerminal } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'

export function SshEmptyState({ hasHosts, onAdd }: { hasHosts: boolean; onAdd(): void }) {
  return (
    <EmptyState
      icon={<SquareTerminal size={20} />}
      title={hasHosts ? '왼쪽에서 호스트를 선택하세요' : 'SSH 호스트를 추가하세요'}
      description="저장된 호스트 = 자격증명을 vault 에 보관하고 한 번 클릭으로 새 터미널 창에서 연결."
      action={
        <Button icon={<Plus size={14} />} onClick={onAdd}>
          새 연결
        </Button>
      }
    />
  )
}
