import { Radar, RotateCw, SearchX } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { PluginContext } from '~/foundation/plugins/context'
import { DiscoveredDeviceRow } from './DiscoveredDeviceRow'
import { registrationHintOf } from './discovered-devices'
import { discoveryDurationMs, useDiscovery } from './use-discovery'

interface DeviceDiscoveryDialogProps {
  context: PluginContext
  onClose(): void
  onRegister(ip: string, suggestedName: string): void
}

/** Finds what is plugged into the same network, also with an address of another one. */
export function DeviceDiscoveryDialog({ context, onClose, onRegister }: DeviceDiscoveryDialogProps) {
  const { devices, search } = useDiscovery()
  const strayCount = devices.filter(({ off_subnet }) => off_subnet).length
  const isSearching = search.isLoading
  return (
    <Modal
      open
      onClose={onClose}
      size={680}
      icon={<Radar size={18} />}
      title="장치 검색 (멀티캐스트)"
      description="서브넷이 달라도 같은 네트워크의 카메라·장치를 찾습니다 (ONVIF·mDNS)"
      bodyClassName="flex min-h-80 flex-col gap-3"
      footer={
        <>
          <p className="min-w-0 flex-1 text-muted text-small">
            멀티캐스트는 L2 세그먼트 전체에 도달하므로 IP 대역이 달라도 발견됩니다. 다만 웹 UI 접속·IP 재설정은 직접 통신이 필요해, 다른
            대역 장치는 보조 IP 추가 후 진행하세요.
          </p>
          <Button icon={<RotateCw size={14} />} busy={isSearching} onClick={() => void search.reload()}>
            {isSearching ? '검색 중…' : '다시 검색'}
          </Button>
        </>
      }
    >
      {strayCount > 0 && (
        <NoticeStrip level="warn">
          다른 서브넷의 장치 <b>{strayCount}대</b>를 찾았습니다. 직접 접속하려면 이 PC에 해당 대역의 보조 IP를 임시로 추가해야 합니다 — 아래
          각 장치의 안내를 참고하세요.
        </NoticeStrip>
      )}
      {devices.length > 0 ? (
        <ul aria-label="발견된 장치" className="divide-y divide-line">
          {devices.map((device) => (
            <RowBoundary key={device.ip} as="li" record={device}>
              <DiscoveredDeviceRow device={device} context={context} onRegister={() => onRegister(device.ip, registrationHintOf(device))} />
            </RowBoundary>
          ))}
        </ul>
      ) : (
        <NothingFound isSearching={isSearching} error={search.error} onRetry={() => void search.reload()} />
      )}
    </Modal>
  )
}

function NothingFound({ isSearching, error, onRetry }: { isSearching: boolean; error: string | undefined; onRetry(): void }) {
  if (isSearching) {
    return (
      <p role="status" className="m-auto flex items-center gap-2 text-muted">
        <Spinner />
        멀티캐스트 probe 송신 중… ({discoveryDurationMs / 1000}초)
      </p>
    )
  }
  if (error !== undefined) return <ErrorState title={`검색 실패: ${error}`} onRetry={onRetry} />
  return (
    <EmptyState
      icon={<SearchX size={20} />}
      title="발견된 장치가 없습니다."
      description="카메라가 같은 스위치에 연결돼 있는지, 전원이 켜졌는지 확인하세요."
    />
  )
}
