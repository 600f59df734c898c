import { Radar, SearchX } from 'lucide-react'
import { useState } from 'react'
import { formatHm, toYmd } from '~/foundation/dates/local-days'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { Toolbar } from '~/foundation/kit/page/Toolbar'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { ScannerState } from '../session/scanner-session'
import type { ScannedHost, ScanRecord } from '../store/records'
import { FilterChip } from './FilterChip'
import { HostTable } from './HostTable'
import { filterHosts, type HostFilter, hostFilters, listHosts, newHostsOf } from './host-list'
import { ScanForm } from './ScanForm'

/** "2026-03-12 10:02" */
const formatScanDateTime = (time: number) => `${toYmd(new Date(time))} ${formatHm(new Date(time))}`

interface ScanResultPaneProps extends Pick<ScannerState, 'selection' | 'scans' | 'devices' | 'prefix' | 'isScanning' | 'progress'> {
  /** Those of the running scan, or of the selected one. */
  hosts: ScannedHost[]
  onPrefixChange(prefix: string): void
  onScan(): void
  onDiscover(): void
  onRescanPorts(ip: string): void
  onOpenHost(ip: string): void
}

export function ScanResultPane(props: ScanResultPaneProps) {
  const { selection, scans, hosts, devices, onRescanPorts, onOpenHost } = props
  const [search, setSearch] = useState('')
  const [filter, setFilter] = useState<HostFilter>('all')
  const isNewScan = selection === 'new'
  const scan = scans.find(({ id }) => id === selection)
  const listed = listHosts(hosts, devices, newHostsOf(scans, selection))
  const shown = filterHosts(listed, filter, search)

  const chip = (key: HostFilter) => ({
    count: listed.filter(hostFilters[key]).length,
    active: filter === key,
    onSelect: () => setFilter(key),
  })
  const newChip = chip('new')

  return (
    <div className="flex h-full min-h-0 flex-col gap-3 overflow-y-auto px-5 pt-4">
      <header className="flex flex-wrap items-baseline gap-x-2">
        {isNewScan && (
          <>
            <h2 className="font-semibold text-ink text-title">새 스캔</h2>
            <p className="text-muted text-small">내부 서브넷의 호스트를 발견합니다</p>
          </>
        )}
        {scan && <ScanHeading scan={scan} />}
      </header>
      {isNewScan && <ScanForm {...props} />}
      {!isNewScan && hosts.length > 0 && (
        <Toolbar>
          <SearchField className="w-64" placeholder="IP / 호스트 / MAC / 메모 검색" value={search} onSearch={setSearch} />
          <FilterChip label="전체" {...chip('all')} />
          <FilterChip label="응답" dot="emerald" {...chip('alive')} />
          {newChip.count > 0 && <FilterChip label="신규" dot="amber" {...newChip} />}
          <FilterChip label="메모" {...chip('noted')} />
        </Toolbar>
      )}
      {shown.length > 0 && <HostTable hosts={shown} isFilling={isNewScan} onOpen={onOpenHost} onRescan={onRescanPorts} />}
      {shown.length === 0 && hosts.length > 0 && <EmptyState icon={<SearchX size={20} />} title="조건에 맞는 호스트가 없습니다." />}
      {hosts.length === 0 && (
        <EmptyState
          icon={<Radar size={20} />}
          title={isNewScan ? '서브넷을 입력하고 스캔하세요.' : '이 스캔 기록에는 호스트가 없습니다.'}
        />
      )}
    </div>
  )
}

function ScanHeading({ scan: { prefix, started_at, completed_at } }: { scan: ScanRecord }) {
  return (
    <>
      <h2 className="font-mono font-semibold text-ink text-title">{prefix}.0/24</h2>
      <p className="text-muted text-small">
        {formatScanDateTime(started_at)} · {Math.round((completed_at - started_at) / 1000)}s
      </p>
    </>
  )
}
