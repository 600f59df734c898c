import { ExternalLink, ScanSearch, Users } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { NewBadge } from '~/foundation/kit/marks/StageBadges'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import type { Column } from '~/foundation/kit/table/columns'
import { parseOpenPorts } from '../store/records'
import { TimeAgo } from '../TimeAgo'
import { hostnameOf, type ListedHost, macOf } from './host-list'
import { portText, webAddressOf } from './ports'

function Address({ host, device, isNew }: ListedHost) {
  const ports = parseOpenPorts(device?.open_ports)
  const openPage = () => {
    const address = webAddressOf(host.ip, ports)
    if (address) void api.openExternal(address)
  }
  return (
    <span className="flex items-center gap-1.5">
      <StatusDot tone={host.alive ? 'emerald' : 'rose'} label={host.alive ? '응답함' : '미응답'} />
      <span className="font-mono">{host.ip}</span>
      {isNew && <NewBadge size="sm" hint="이전 스캔에는 없었던 신규 호스트" />}
      {device?.shared_updated_at && (
        <span role="img" aria-label="조직 공유 중" title="조직 공유 중" className="text-accent-ink">
          <Users size={12} />
        </span>
      )}
      {ports.length > 0 && (
        <IconButton size="small" className="row-control" label={`열린 포트: ${ports.map(portText).join(', ')}`} onClick={openPage}>
          <ExternalLink />
        </IconButton>
      )}
    </span>
  )
}

function Note({ device }: ListedHost) {
  if (!device?.note) return <span className="row-control text-muted">클릭하여 메모 추가</span>
  const writer = device.last_updated_by
  return (
    <>
      {device.note} {writer && <span title={`작성: ${writer}`}>· {writer}</span>}
    </>
  )
}

/** As many columns as the table's width has room for. */
export function hostColumns(tableWidth: number, onRescan: (ip: string) => void): Column<ListedHost>[] {
  const columns: (Column<ListedHost> & { from?: number })[] = [
    { key: 'ip', label: 'IP', kind: 'title', width: 208, cell: (listed) => <Address {...listed} /> },
    { key: 'hostname', label: '호스트', cell: hostnameOf },
    {
      key: 'mac',
      label: 'MAC',
      width: 176,
      from: 520,
      wideOnly: true,
      cell: (listed) => <span className="font-mono">{macOf(listed)}</span>,
    },
    { key: 'note', label: '메모', from: 720, cell: (listed) => <Note {...listed} /> },
    {
      key: 'last_seen',
      label: '최근 응답',
      kind: 'number',
      width: 88,
      from: 640,
      cell: ({ device }) => (device?.last_seen ? <TimeAgo paling time={device.last_seen} /> : undefined),
    },
    {
      key: 'rescan',
      label: '포트 재스캔',
      kind: 'controls',
      width: 48,
      cell: ({ host }) => (
        <IconButton size="small" className="row-control" label="포트 재스캔" onClick={() => onRescan(host.ip)}>
          <ScanSearch />
        </IconButton>
      ),
    },
  ]
  return columns.filter(({ from = 0 }) => tableWidth >= from)
}
