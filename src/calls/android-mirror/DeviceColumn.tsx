/*
 * Lists the detected devices and lets the user select one. The list, the selection and the error
 * come from the shared mirroring state, and a click only calls back into it. The loading sign
 * shows just while there are no data yet, so a refresh leaves the list in place, and the notice of
 * an empty list waits until diagnostics have been read.
 */
import { Smartphone, Usb, Wifi } from 'lucide-react'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { Tag } from '~/foundation/kit/marks/Tag'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { deviceStateLabel, isUsable } from './labels'
import type { MirrorDevice } from './mirror-service'
import type { Mirroring } from './use-mirroring'

/** The Android devices that this machine can see. */
export function DeviceColumn({ mirroring }: { mirroring: Mirroring }) {
  // The selected device has to be the very object from the list, as rows are compared by identity.
  // An equal copy would leave no row marked.
  const { devices, device: selected, selectDevice, diagnostics, error } = mirroring
  return (
    <section
      aria-label="기기"
      className="flex w-70 shrink-0 flex-col border-line border-r @max-2xl:max-h-1/2 @max-2xl:w-full @max-2xl:border-r-0 @max-2xl:border-b"
    >
      <header className="flex h-11 shrink-0 items-center justify-between px-5">
        <h3 className="font-semibold text-ink">기기</h3>
        <span className="text-muted text-small">{devices.length}대 감지</span>
      </header>
      {error && (
        <div className="px-3 pb-2">
          <ErrorStrip text={error} />
        </div>
      )}
      <div className="min-h-0 flex-1 overflow-y-auto pb-2">
        {diagnostics.isLoading && !diagnostics.data && <Loading />}
        {diagnostics.data && devices.length === 0 && (
          <EmptyState icon={<Smartphone size={20} />} title="연결된 기기 없음" description="USB 디버깅 권한을 허용하세요." />
        )}
        <ul>
          {devices.map((device) => (
            <li key={device.serial}>
              <DeviceRow device={device} isSelected={device === selected} onSelect={() => selectDevice(device)} />
            </li>
          ))}
        </ul>
      </div>
    </section>
  )
}

interface DeviceRowProps {
  device: MirrorDevice
  isSelected: boolean
  onSelect(): void
}

/**
 * Names are often empty strings, hence || in the row: the title is the model, else the device
 * name, else the serial. A device with only a serial shows it on both lines.
 */
function DeviceRow({ device: { serial, model, device, state, connection }, isSelected, onSelect }: DeviceRowProps) {
  // Whatever is not 'tcp' counts as USB, an empty connection included.
  const isOverNetwork = connection === 'tcp'
  const Icon = isOverNetwork ? Wifi : Usb
  return (
    <ListRow
      twoLines
      active={isSelected}
      aria-current={isSelected || undefined}
      onClick={onSelect}
      startElement={<Icon size={16} aria-hidden="true" className="shrink-0" />}
      title={model || device || serial}
      metaElements={[device || serial, isOverNetwork ? 'TCP' : 'USB']}
      endElement={<Tag tone={isUsable({ state }) ? 'emerald' : 'amber'}>{deviceStateLabel(state)}</Tag>}
    />
  )
}
