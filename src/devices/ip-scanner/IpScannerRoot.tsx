import { Activity, Radar, Users } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { PageTabs } from '~/foundation/kit/page/PageTabs'
import type { PluginContext } from '~/foundation/plugins/context'
import { RtspCameraForm } from './camera-form/RtspCameraForm'
import { DeviceDiscoveryDialog } from './discovery/DeviceDiscoveryDialog'
import { ScanHistorySidebar } from './history/ScanHistorySidebar'
import { HostDetailDrawer } from './hosts/HostDetailDrawer'
import { ScanResultPane } from './hosts/ScanResultPane'
import { PingPanel } from './ping/PingPanel'
import { rescanPorts } from './session/rescan-ports'
import type { ScannerSession, ScannerState } from './session/scanner-session'
import { deleteScan, runScan } from './session/scanning'
import { ShareConflictDialog } from './sharing/ShareConflictDialog'
import { SharedInventoryList } from './sharing/SharedInventoryList'
import { saveDeviceNote } from './sharing/save-note'
import { adoptSharedDevice, shareDevice, shareToInventory, unshareDevice } from './sharing/share'
import { sharedKeyOf } from './sharing/shared-devices'
import { hostsOf, type ScannedHost } from './store/records'
import { useScanner } from './use-scanner'

type Tab = 'scan' | 'shared' | 'ping'

/** A host that is to become a camera. */
interface CameraTarget {
  ip: string
  hint_name: string
}

/** The hosts that the pane shows: those of the running scan, or of the selected one. */
function shownHostsOf({ selection, liveHosts, scans }: ScannerState): ScannedHost[] {
  if (selection === 'new') return liveHosts
  const scan = scans.find(({ id }) => id === selection)
  return scan ? hostsOf(scan) : []
}

export function IpScannerRoot({ ctx: context }: { ctx: PluginContext }) {
  const { session, state, load } = useScanner(context)
  const [tab, setTab] = useState<Tab>('scan')
  const [openIp, setOpenIp] = useState<string | null>(null)
  const [cameraTarget, setCameraTarget] = useState<CameraTarget | null>(null)
  const [isDiscovering, setIsDiscovering] = useState(false)
  const remove = useAction((id: number) => deleteScan(session, id), { errorTitle: '스캔 기록 삭제 실패' })

  const { selection, scans, devices, isScanning, conflict } = state
  const hosts = shownHostsOf(state)
  const sharedCount = [...devices.values()].filter(({ shared_updated_at }) => shared_updated_at).length
  const register = (ip: string, hint_name: string) => {
    setIsDiscovering(false)
    setCameraTarget({ ip, hint_name })
  }

  return (
    <div className="flex h-full min-h-0 bg-sheet">
      <ScanHistorySidebar
        load={load}
        scans={scans}
        selection={selection}
        isScanning={isScanning}
        onSelect={(selected) => session.setState({ selection: selected })}
        onDelete={async (id) => void (await remove.run(id))}
      />
      <div className="flex min-h-0 min-w-0 flex-1 flex-col">
        <PageTabs
          label="네트워크 스캐너"
          selected={tab}
          onSelect={setTab}
          items={[
            { key: 'scan', label: '서브넷 스캔', icon: <Radar size={14} /> },
            { key: 'shared', label: '공유 인벤토리', icon: <Users size={14} />, count: sharedCount },
            { key: 'ping', label: '핑 테스트', icon: <Activity size={14} /> },
          ]}
        />
        <div className="min-h-0 flex-1">
          {tab === 'ping' && <PingPanel context={context} />}
          {tab === 'shared' && <SharedInventoryList devices={devices} onOpen={setOpenIp} onUnshare={(ip) => unshareDevice(session, ip)} />}
          {tab === 'scan' && (
            <ScanResultPane
              {...state}
              hosts={hosts}
              onPrefixChange={(prefix) => session.setState({ prefix })}
              onScan={() => void runScan(session)}
              onDiscover={() => setIsDiscovering(true)}
              onRescanPorts={(ip) => void rescanPorts(session, ip)}
              onOpenHost={setOpenIp}
            />
          )}
        </div>
      </div>
      {openIp && (
        <OpenHost
          key={openIp}
          session={session}
          state={state}
          ip={openIp}
          hosts={hosts}
          onClose={() => setOpenIp(null)}
          onRegister={(hint) => register(openIp, hint)}
        />
      )}
      {isDiscovering && <DeviceDiscoveryDialog context={context} onClose={() => setIsDiscovering(false)} onRegister={register} />}
      {cameraTarget && (
        <RtspCameraForm
          ip={cameraTarget.ip}
          suggestedName={cameraTarget.hint_name}
          onClose={() => setCameraTarget(null)}
          onDone={(name) => {
            setCameraTarget(null)
            context.notify(`카메라 등록됨 — ${name}`, 'success')
          }}
        />
      )}
      {conflict && (
        <ShareConflictDialog
          {...conflict}
          localNote={devices.get(conflict.ip)?.note ?? ''}
          onClose={() => session.setState({ conflict: null })}
          onAdopt={() => {
            session.setState({ conflict: null })
            void adoptSharedDevice(session, conflict.ip, conflict.existing)
          }}
          onOverwrite={() => {
            session.setState({ conflict: null })
            void shareToInventory(session, conflict.ip, conflict.existing)
          }}
        />
      )}
    </div>
  )
}

interface OpenHostProps {
  session: ScannerSession
  state: ScannerState
  ip: string
  hosts: ScannedHost[]
  onClose(): void
  onRegister(suggestedName: string): void
}

/** The details of one host with what can be done to it. */
function OpenHost({ session, state, ip, hosts, onClose, onRegister }: OpenHostProps) {
  const device = state.devices.get(ip)
  const { shared } = session.context.storage
  return (
    <HostDetailDrawer
      ip={ip}
      host={hosts.find((host) => host.ip === ip)}
      device={device}
      fetchHistory={shared && (() => shared.history(sharedKeyOf(ip), 30))}
      onClose={onClose}
      onSaveNote={(note, seen) => saveDeviceNote(session, ip, note, seen)}
      onRescanPorts={() => void rescanPorts(session, ip)}
      onRegisterCamera={() => onRegister(device?.hostname || device?.note || ip)}
      onShare={() => shareDevice(session, ip)}
      onUnshare={() => unshareDevice(session, ip)}
    />
  )
}
