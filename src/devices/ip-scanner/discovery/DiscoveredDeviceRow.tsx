import { Cctv, Copy, Link2, MonitorSmartphone, Network, Play, Plus, Unlink } from 'lucide-react'
import { useState } from 'react'
import { copyText } from '~/foundation/actions/clipboard'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { PluginContext } from '~/foundation/plugins/context'
import { type DiscoveredDevice, scannerService } from '../scanner-service'
import { CameraAddressPanel } from './CameraAddressPanel'
import { CameraLoginLine } from './CameraLoginLine'
import { displayNameOf, lastOctetOf } from './discovered-devices'
import { useDeviceAlias } from './use-device-alias'
import { type NewAddress, useDeviceCamera } from './use-device-camera'

interface DiscoveredDeviceRowProps {
  device: DiscoveredDevice
  context: PluginContext
  onRegister(): void
}

/** An address that is free here; what the panel begins with. */
async function suggestNewAddress(ip: string): Promise<NewAddress> {
  const {
    ok,
    ip: address,
    gateway,
  } = await scannerService.suggestAddress(lastOctetOf(ip)).catch(() => ({ ok: false, ip: '', gateway: '' }))
  return ok ? { address, gateway } : { address: '', gateway: '' }
}

export function DiscoveredDeviceRow({ device, context, onRegister }: DiscoveredDeviceRowProps) {
  const { ip, vendor, is_camera, off_subnet, sources } = device
  const { alias, ...connection } = useDeviceAlias(ip, context)
  const [newAddress, setNewAddress] = useState<NewAddress | null>(null)
  const disconnect = async () => void ((await connection.disconnect()) && setNewAddress(null))
  const camera = useDeviceCamera(device, { context, onRegister, onMoved: disconnect })
  const name = displayNameOf(device)
  const isReachable = !off_subnet || alias !== null

  const openIpChangePanel = useAction(async () => setNewAddress(await suggestNewAddress(ip)))
  const copyDeviceIp = async () => {
    if (await copyText(ip)) context.notify(`IP 복사됨 — ${ip}`, 'success')
    else context.notify('복사 실패 — 수동으로 선택하세요', 'warn')
  }

  return (
    <li aria-label={name} className="py-2.5">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        {is_camera ? <Cctv size={16} className="text-accent-ink" /> : <MonitorSmartphone size={16} className="text-faint" />}
        <span className="min-w-0 truncate font-medium text-ink">{name}</span>
        <span className="font-mono text-soft">{ip}</span>
        {vendor && vendor !== name && <span className="truncate text-muted text-small">{vendor}</span>}
        {off_subnet && <Tag tone="amber">다른대역</Tag>}
        <span className="text-muted text-small">{sources.join('/').toUpperCase()}</span>
        <div className="ml-auto flex items-center gap-1">
          {is_camera && isReachable && !camera.needsLogin && (
            <Button
              variant="success"
              size="small"
              icon={<Play size={14} />}
              busy={camera.isBusy}
              {...tooltip('ONVIF 자동 해석 후 재생')}
              onClick={camera.play}
            >
              재생
            </Button>
          )}
          {off_subnet && !alias && (
            <Button
              variant="warning"
              size="small"
              icon={<Link2 size={14} />}
              busy={connection.isBusy}
              {...tooltip('임시 IP로 다른 대역 장치에 자동 연결 (관리자 권한, 끝나면 자동 정리)')}
              onClick={() => void connection.connect()}
            >
              자동연결
            </Button>
          )}
          {off_subnet && alias && is_camera && (
            <Button
              size="small"
              icon={<Network size={14} />}
              aria-expanded={newAddress !== null}
              {...tooltip('카메라 IP를 현재 네트워크의 빈 IP로 설정')}
              onClick={() => (newAddress ? setNewAddress(null) : void openIpChangePanel.run())}
            >
              현재망 IP
            </Button>
          )}
          {alias && (
            <IconButton size="small" label="연결 해제 (임시 IP 제거)" disabled={connection.isBusy} onClick={() => void disconnect()}>
              <Unlink />
            </IconButton>
          )}
          <IconButton size="small" label="카메라로 등록" onClick={onRegister}>
            <Plus />
          </IconButton>
          <IconButton size="small" label="IP 복사" onClick={() => void copyDeviceIp()}>
            <Copy />
          </IconButton>
        </div>
      </div>
      {camera.needsLogin && <CameraLoginLine {...camera} onPlay={camera.playWithLogin} />}
      {alias && (
        <p className="mt-1.5 text-emerald-700 text-small">
          연결됨 · 임시 IP {alias.alias_ip} → {ip}
        </p>
      )}
      {alias && newAddress && (
        <CameraAddressPanel {...camera} newAddress={newAddress} onChange={setNewAddress} onApply={() => camera.move(newAddress)} />
      )}
    </li>
  )
}
