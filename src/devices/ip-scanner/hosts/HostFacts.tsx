import type { ReactNode } from 'react'
import { formatDateTimeLong } from '~/foundation/format/time'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import type { DeviceRow, ScannedHost } from '../store/records'
import { TimeAgo } from '../TimeAgo'

function Fact({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="min-w-0">
      <dt className="text-muted text-small">{label}</dt>
      <dd className="truncate text-ink">{children}</dd>
    </div>
  )
}

interface HostFactsProps {
  host: ScannedHost | undefined
  device: DeviceRow | undefined
}

export function HostFacts({ host, device }: HostFactsProps) {
  const { first_seen, last_seen, created_by, last_updated_by, last_updated_at } = device ?? {}
  return (
    <dl className="grid grid-cols-2 gap-x-4 gap-y-3">
      <Fact label="MAC">
        <span className="font-mono">{device?.mac ?? host?.mac ?? '—'}</span>
      </Fact>
      <Fact label="응답">
        <span className="flex items-center gap-1.5">
          <StatusDot tone={host?.alive ? 'emerald' : 'slate'} />
          {host?.alive ? `alive · ${host.rtt_ms ?? '?'}ms` : '미응답'}
        </span>
      </Fact>
      <Fact label="첫 발견">{first_seen ? formatDateTimeLong(first_seen) : '—'}</Fact>
      <Fact label="마지막 감지">{last_seen ? <TimeAgo time={last_seen} /> : '—'}</Fact>
      {created_by && <Fact label="작성자">{created_by}</Fact>}
      {last_updated_by && last_updated_by !== created_by && (
        <Fact label="최근 수정자">
          {last_updated_by}
          {last_updated_at && (
            <>
              {' '}
              · <TimeAgo time={last_updated_at} />
            </>
          )}
        </Fact>
      )}
    </dl>
  )
}
