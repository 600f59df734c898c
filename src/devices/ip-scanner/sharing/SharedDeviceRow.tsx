import { Trash2, User } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { RowControls } from '~/foundation/kit/lists/RowControls'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { shortUserTag } from '~/foundation/people/user-tag'
import type { DeviceRow } from '../store/records'
import { TimeAgo } from '../TimeAgo'

interface SharedDeviceRowProps {
  device: DeviceRow
  onOpen(): void
  onUnshare(): Promise<void>
}

export function SharedDeviceRow({ device, onOpen, onUnshare }: SharedDeviceRowProps) {
  const { ip, hostname, note, mac, created_by, last_updated_by, last_updated_at, am_i_subscribed } = device
  return (
    <div className="has-row-controls relative mx-3 flex min-h-14 items-center gap-2 rounded-6 px-2 hover:bg-sunken">
      <button type="button" onClick={onOpen} className="min-w-0 flex-1 py-2 text-left after:absolute after:inset-0">
        <span className="flex items-baseline gap-2">
          <span className="w-32 shrink-0 font-medium font-mono text-ink">{ip}</span>
          <span className="truncate text-soft">
            {hostname ?? <i className="text-muted">호스트명 없음</i>}
            {note && ` · ${note}`}
          </span>
        </span>
        <span className="flex items-center gap-1 text-muted text-small">
          {created_by && (
            <span title="작성자" className="flex items-center gap-1">
              <User size={12} />
              {shortUserTag(created_by)}
            </span>
          )}
          {last_updated_by && last_updated_by !== created_by && <span title="최근 수정자">· 수정 {shortUserTag(last_updated_by)}</span>}
          {last_updated_at && (
            <span>
              · <TimeAgo time={last_updated_at} />
            </span>
          )}
          <span className="ml-auto font-mono">{mac}</span>
        </span>
      </button>
      {/* What only colleagues share is not the user's to withdraw. */}
      {am_i_subscribed ? (
        <RowControls className="relative">
          <ConfirmPopover
            title="공유 인벤토리에서 제거"
            description={`${ip} 의 공유 정보를 server 에서 삭제 (로컬은 유지).`}
            onConfirm={onUnshare}
          >
            <IconButton size="small" label="공유 제거">
              <Trash2 />
            </IconButton>
          </ConfirmPopover>
        </RowControls>
      ) : (
        <span className="w-6 shrink-0" />
      )}
    </div>
  )
}
