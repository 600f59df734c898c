import { Cctv, ScanSearch } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { SharedEntryRevision } from '~/platform/bridge/namespaces/plugins'
import { SharedHistory } from '../sharing/SharedHistory'
import { type DeviceRow, hasWithdrawn, parseOpenPorts, type ScannedHost } from '../store/records'
import { HostFacts } from './HostFacts'
import { HostNote, type HostNoteProps } from './HostNote'
import { PortChip } from './PortChip'
import { ShareBox } from './ShareBox'

interface HostDetailDrawerProps {
  ip: string
  host: ScannedHost | undefined
  device: DeviceRow | undefined
  /** Without the shared store there is none. */
  fetchHistory?: () => Promise<SharedEntryRevision[]>
  onClose(): void
  onSaveNote: HostNoteProps['onSave']
  onRescanPorts(): void
  onRegisterCamera(): void
  onShare(): Promise<void>
  onUnshare(): Promise<void>
}

/** All that is known of one address, and what can be done with it. */
export function HostDetailDrawer({ ip, host, device, fetchHistory, ...actions }: HostDetailDrawerProps) {
  const hostname = device?.hostname ?? host?.hostname
  const ports = parseOpenPorts(device?.open_ports)
  const isShared = Boolean(device?.shared_updated_at)
  return (
    <Modal
      open
      onClose={actions.onClose}
      size={520}
      closeLabel="닫기 (Esc)"
      title={
        <span className="flex min-w-0 items-center gap-2">
          <StatusDot tone={host?.alive ? 'emerald' : 'slate'} />
          <span className="font-mono">{ip}</span>
          <span className="truncate font-normal text-soft">{hostname}</span>
        </span>
      }
      bodyClassName="flex flex-col gap-4"
    >
      <HostFacts host={host} device={device} />
      {ports.length > 0 && (
        <section aria-label="열린 포트">
          <h3 className="mb-1 font-medium text-small text-soft">열린 포트</h3>
          <div className="flex flex-wrap gap-1.5">
            {ports.map((open) => (
              <PortChip key={open.port} ip={ip} open={open} />
            ))}
          </div>
        </section>
      )}
      <HostNote ip={ip} note={device?.note ?? ''} onSave={actions.onSaveNote} />
      <div className="flex gap-2">
        <Button
          className="flex-1"
          icon={<ScanSearch size={14} />}
          {...tooltip('well-known TCP 포트 ~30개 재검사')}
          onClick={actions.onRescanPorts}
        >
          포트 재스캔
        </Button>
        <Button className="flex-1" icon={<Cctv size={14} />} onClick={actions.onRegisterCamera}>
          RTSP 카메라로 등록
        </Button>
      </div>
      <div className="border-line border-t pt-4">
        <ShareBox
          isShared={isShared}
          isMine={device?.am_i_subscribed ?? false}
          hasWithdrawn={hasWithdrawn(device)}
          subscribers={device?.subscribers ?? []}
          onShare={actions.onShare}
          onUnshare={actions.onUnshare}
        />
        {isShared && fetchHistory && <SharedHistory fetch={fetchHistory} />}
      </div>
    </Modal>
  )
}
