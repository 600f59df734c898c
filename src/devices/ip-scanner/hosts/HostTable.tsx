import { useElementWidth } from '~/foundation/kit/page/element-width'
import { Table } from '~/foundation/kit/table/Table'
import { hostColumns } from './host-columns'
import type { ListedHost } from './host-list'

interface HostTableProps {
  hosts: ListedHost[]
  /** More hosts arrive while it is shown. */
  isFilling: boolean
  onOpen(ip: string): void
  onRescan(ip: string): void
}

export function HostTable({ hosts, isFilling, onOpen, onRescan }: HostTableProps) {
  const [frame, width] = useElementWidth()
  return (
    <div ref={frame} className="flex min-h-0 flex-1 flex-col">
      <Table
        windowed={isFilling}
        label="호스트"
        columns={hostColumns(width ?? 0, onRescan)}
        rows={hosts}
        rowKey={({ host }) => host.ip}
        onOpen={({ host }) => onOpen(host.ip)}
      />
    </div>
  )
}
