import { Plus, SearchX, Server, Star } from 'lucide-react'
import { useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import type { Load } from '~/foundation/async/use-load'
import { formatDayLabel } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Button } from '~/foundation/kit/buttons/Button'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { addressLabel, matchesHost } from './addresses'
import type { SshHostRecord } from './host-table'

interface SshHostListProps {
  hosts: Load<SshHostRecord[]>
  selectedId: number | undefined
  onSelect(id: number): void
  onAdd(): void
}

export function SshHostList({ hosts, selectedId, onSelect, onAdd }: SshHostListProps) {
  const [query, setQuery] = useState('')
  return (
    <>
      <div className="flex shrink-0 flex-col gap-2 p-3">
        <Button data-scenario-target="ssh-new-connection" icon={<Plus size={14} />} onClick={onAdd}>
          새 연결
        </Button>
        <SearchField placeholder="이름·호스트·사용자" value={query} onSearch={setQuery} />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto pb-2">
        <Loaded load={hosts}>
          {(all) => <HostRows hosts={all.filter((host) => matchesHost(host, query))} {...{ selectedId, onSelect, onAdd }} />}
        </Loaded>
      </div>
    </>
  )
}

function HostRows({ hosts, selectedId, onSelect, onAdd }: Omit<SshHostListProps, 'hosts'> & { hosts: SshHostRecord[] }) {
  if (hosts.length === 0) {
    return (
      <EmptyState
        icon={<SearchX size={20} />}
        title="저장된 호스트가 없습니다."
        action={
          <button type="button" className="font-semibold text-accent-ink hover:underline" onClick={onAdd}>
            새 연결로 시작
          </button>
        }
      />
    )
  }
  return (
    <ul aria-label="저장된 호스트">
      {hosts.map((host) => (
        <li key={host.id}>
          <ListRow
            twoLines
            className="px-2.5!"
            active={host.id === selectedId}
            aria-current={host.id === selectedId || undefined}
            onClick={() => onSelect(host.id)}
            startElement={<Server size={16} className="shrink-0 text-faint" />}
            title={host.name}
            metaElements={[addressLabel(host)]}
            endElement={<HostMarks host={host} />}
          />
        </li>
      ))}
    </ul>
  )
}

function HostMarks({ host: { favorite, last_connected_at } }: { host: SshHostRecord }) {
  const lastDay = useTimeText(() => (last_connected_at === null ? '' : `마지막 ${formatDayLabel(last_connected_at)}`))
  return (
    <span className="flex shrink-0 flex-col items-end gap-0.5 self-end pb-2 font-normal text-caption text-muted">
      {favorite > 0 && <Star size={14} aria-label="즐겨찾기" fill="currentColor" className="text-amber-500" />}
      {lastDay && <span>{lastDay}</span>}
    </span>
  )
}
