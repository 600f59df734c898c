import { Pencil, SquareTerminal, Star, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { formatDateTimeShort } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { LabelValueRow } from '~/foundation/kit/lists/LabelValueRow'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { addressLabel } from './addresses'
import type { SshHostChange, SshHostRecord } from './host-table'
import { SshHostEditor } from './SshHostEditor'

interface SshHostDetailProps {
  host: SshHostRecord
  isConnecting: boolean
  onConnect(): void
  onChange(change: SshHostChange): Promise<unknown>
  onDelete(): void
}

export function SshHostDetail({ host, isConnecting, onConnect, onChange, onDelete }: SshHostDetailProps) {
  const [isEditing, setIsEditing] = useState(false)
  const isFavorite = host.favorite > 0
  const toggleFavorite = useAction(() => onChange({ favorite: isFavorite ? 0 : 1 }), { errorText: '저장 실패: ' })
  const keepsCredential = host.encrypted_credential !== null || host.credential_entry_id !== null
  const lastConnected = useTimeText(() => (host.last_connected_at === null ? '없음' : formatDateTimeShort(host.last_connected_at)))
  const toolsWith = (onEdit: () => void) => (
    <span className="ml-auto flex shrink-0 gap-0.5">
      <IconButton label={isFavorite ? '즐겨찾기 해제' : '즐겨찾기'} active={isFavorite} onClick={() => void toggleFavorite.run()}>
        <Star fill={isFavorite ? 'currentColor' : 'none'} />
      </IconButton>
      <IconButton label="편집" active={isEditing} onClick={onEdit}>
        <Pencil />
      </IconButton>
      <IconButton label="삭제" onClick={onDelete}>
        <Trash2 />
      </IconButton>
    </span>
  )
  if (isEditing) return <SshHostEditor host={host} tools={toolsWith} onSave={onChange} onClose={() => setIsEditing(false)} />
  return (
    <div className="flex max-w-160 flex-col gap-4 p-5">
      <header className="flex items-center gap-3">
        <span className="grid size-9 shrink-0 place-items-center rounded-6 bg-indigo-50 text-indigo-600">
          <SquareTerminal size={18} />
        </span>
        <div className="min-w-0">
          <h2 className="truncate text-heading text-ink">{host.name}</h2>
          <p className="truncate font-mono text-muted text-small">{addressLabel(host)}</p>
        </div>
        {toolsWith(() => setIsEditing(true))}
      </header>
      <dl>
        <LabelValueRow label="호스트">
          <span className="font-mono">
            {host.host}:{host.port}
          </span>
        </LabelValueRow>
        <LabelValueRow label="사용자">
          <span className="font-mono">{host.user}</span>
        </LabelValueRow>
        <LabelValueRow label="인증">
          {host.auth_method === 'key' ? '개인키' : '비밀번호'} {keepsCredential ? '· vault' : '· 매 연결 시 입력'}
        </LabelValueRow>
        <LabelValueRow label="마지막 접속">{lastConnected}</LabelValueRow>
      </dl>
      <NoticeStrip>
        연결 버튼을 누르면 <b>새 창에서 터미널이 열립니다.</b> 첫 연결 시 호스트 키 fingerprint 확인 모달이 표시되며, 이후 자동 검증됩니다.
      </NoticeStrip>
      <Button variant="primary" className="self-end" busy={isConnecting} onClick={onConnect}>
        {isConnecting ? '연결 중…' : '새 창에서 연결'}
      </Button>
    </div>
  )
}
