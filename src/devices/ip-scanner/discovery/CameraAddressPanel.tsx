import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'
import { type CameraLoginProps, LoginFields } from './CameraLoginLine'
import type { NewAddress } from './use-device-camera'

interface CameraAddressPanelProps extends CameraLoginProps {
  newAddress: NewAddress
  onChange(newAddress: NewAddress): void
  onApply(): void
}

/** Gives a camera from another range an address of this network. */
export function CameraAddressPanel({ newAddress, onChange, onApply, isBusy, login, changeLogin }: CameraAddressPanelProps) {
  return (
    <section aria-label="카메라 IP 변경" className="mt-2 rounded-8 bg-sunken p-3">
      <p className="mb-2 text-small text-soft">
        카메라 자체 IP를 우리 대역으로 바꿔 영구 해결합니다. (카메라 계정 필요 · 변경 후 임시 IP 자동 정리)
      </p>
      <div className="grid grid-cols-2 gap-2">
        <TextField
          aria-label="새 IP"
          placeholder="새 IP (예: 192.168.1.50)"
          className="font-mono"
          value={newAddress.address}
          onChange={(event) => onChange({ ...newAddress, address: event.target.value })}
        />
        <TextField
          aria-label="게이트웨이"
          placeholder="게이트웨이 (예: 192.168.1.1)"
          className="font-mono"
          value={newAddress.gateway}
          onChange={(event) => onChange({ ...newAddress, gateway: event.target.value })}
        />
        <LoginFields login={login} changeLogin={changeLogin} />
      </div>
      <Button className="mt-2" busy={isBusy} onClick={onApply}>
        IP 변경 적용
      </Button>
    </section>
  )
}
