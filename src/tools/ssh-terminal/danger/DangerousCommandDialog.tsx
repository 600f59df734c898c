import { TriangleAlert } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { entryOf } from '~/foundation/store/entry-of'
import type { CommandDanger } from '~/platform/bridge/namespaces/desktop/ssh'

const dangerLabels: Record<string, string> = {
  'rm-rf-root': '루트/홈 전체 재귀 삭제 (rm -rf)',
  mkfs: '파일시스템 포맷 (mkfs)',
  'dd-disk': '블록 디바이스 덮어쓰기 (dd of=/dev)',
  'fork-bomb': '포크 폭탄 (시스템 마비)',
  'chmod-777-root': '시스템 경로 777 권한',
}

interface DangerousCommandDialogProps {
  command: string
  flags: readonly CommandDanger[]
  onApprove(): void
  onReject(): void
}

/** Asks about a command that the host holds back. */
export function DangerousCommandDialog({ command, flags, onApprove, onReject }: DangerousCommandDialogProps) {
  return (
    <Modal
      open
      onClose={onReject}
      closeOnBackdrop={false}
      showCloseButton={false}
      variant="danger"
      icon={<TriangleAlert size={18} />}
      title="파괴적 명령 감지"
      description="실행하면 되돌릴 수 없습니다. 정말 실행할까요?"
      footer={
        <>
          <Button autoFocus onClick={onReject}>
            취소 (Esc)
          </Button>
          <Button variant="danger" onClick={onApprove}>
            실행 강행
          </Button>
        </>
      }
    >
      <pre className="whitespace-pre-wrap break-all rounded-8 bg-sunken p-3 font-mono text-ink text-small">{command || '(빈 명령)'}</pre>
      <ul className="mt-3 space-y-1 text-rose-700">
        {flags.map(({ kind }) => (
          <li key={kind} className="flex items-center gap-2">
            <TriangleAlert size={14} aria-hidden="true" className="shrink-0" />
            {entryOf(dangerLabels, kind) ?? kind}
          </li>
        ))}
      </ul>
    </Modal>
  )
}
