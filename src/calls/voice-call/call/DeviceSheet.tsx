/*
 * Shows a popup with the microphones and speakers to choose from. The lists are loaded when it
 * opens and again whenever the devices change, while the current choice comes from the shared call
 * state. Both lists use the same component, but their choices take different ways: a microphone
 * goes through the session, a speaker is written straight into the state.
 */
import { Check } from 'lucide-react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { classes } from '~/foundation/kit/classes'
import { Layer } from '~/foundation/kit/layers/Layer'
import { type AudioDeviceInfo, listAudioDevices, onAudioDevicesChanged } from '../../engine/room/audio-devices'
import type { CallSession } from './session/call-session'
import { useCall } from './session/call-state'

interface DeviceSheetProps {
  session: CallSession
  /**
   * Handed to the layer as its trigger, the element that this popup belongs to.
   */
  opener: HTMLElement
  onClose(): void
}

/** Which microphone and speaker the call uses. */
export function DeviceSheet({ session, opener, onClose }: DeviceSheetProps) {
  const { data, refresh } = useLoad('audio devices', listAudioDevices)
  useSubscription<void>(onAudioDevicesChanged, refresh)
  const input = useCall((state) => state.input)
  const output = useCall((state) => state.output)
  // Until the devices have loaded both lists are empty, so the empty texts show during loading as
  // well as when nothing was found.
  const { inputs = [], outputs = [] } = data ?? {}
  return (
    <Layer kind="popup" trigger={opener} onClose={onClose}>
      <div
        role="dialog"
        aria-label="장치 선택"
        tabIndex={-1}
        className="dark-window fixed inset-x-3 bottom-24 max-h-vh-60 animate-menu-in overflow-y-auto rounded-12 border border-line-strong bg-well! p-2 shadow-3 outline-none [-webkit-app-region:no-drag]"
      >
        <Devices
          title="마이크"
          devices={inputs}
          chosen={input}
          emptyText="감지된 마이크 없음"
          onChoose={(deviceId) => {
            // Closes first and doesn't wait for the switch, so the sheet is gone however long that
            // takes.
            onClose()
            void session.chooseInput(deviceId)
          }}
        />
        <Devices
          title="스피커"
          devices={outputs}
          chosen={output}
          emptyText="시스템 기본 사용"
          onChoose={(deviceId) => {
            onClose()
            // Setting the device id is all that happens here; whatever plays the voices has to
            // read `output` from the state.
            useCall.setState({ output: deviceId })
          }}
        />
      </div>
    </Layer>
  )
}

interface DevicesProps {
  title: string
  devices: readonly AudioDeviceInfo[]
  /**
   * Undefined while nothing has been chosen, in which case no row is marked. The same holds for a
   * chosen device that is no longer in the list.
   */
  chosen: string | undefined
  emptyText: string
  onChoose(deviceId: string): void
}

/**
 * Choosing is reported by id and nothing is kept here, so the mark moves once the parent passes a
 * new `chosen`. The empty text is a line above the buttons, not a choice.
 */
function Devices({ title, devices, chosen, emptyText, onChoose }: DevicesProps) {
  return (
    <fieldset className="py-1">
      <legend className="px-2.5 py-1 font-semibold text-muted text-small">{title}</legend>
      {devices.length === 0 && <p className="px-2.5 py-1.5 text-soft">{emptyText}</p>}
      {devices.map(({ deviceId, label }) => (
        <button
          key={deviceId}
          type="button"
          aria-pressed={deviceId === chosen}
          onClick={() => onChoose(deviceId)}
          className={classes(
            'flex h-9 w-full items-center gap-2 rounded-6 px-2.5 text-left -outline-offset-2 hover:bg-hover',
            deviceId === chosen && 'bg-accent-tint font-semibold text-accent-ink',
          )}
        >
          <span className="min-w-0 flex-1 truncate">{label}</span>
          {deviceId === chosen && <Check size={16} strokeWidth={2.5} />}
        </button>
      ))}
    </fieldset>
  )
}
