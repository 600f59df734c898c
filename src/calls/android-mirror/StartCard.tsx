/*
 * Shows the selected device with the buttons to start mirroring it and to share the selected
 * session, and folds the picture and sound options below. The options live in this card and go to
 * the start action as a whole when the button is pressed. Starting depends on the device, while
 * sharing depends on the session and on whether that session fits the device.
 */
import { Play, Send } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Switch } from '~/foundation/kit/choices/Switch'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { Fold } from '~/foundation/kit/panels/Fold'
import { isUsable } from './labels'
import { androidMirrorDefaults, type MirrorOptions } from './mirror-service'
import type { Mirroring } from './use-mirroring'

/** Begins to mirror the selected device, and leads to sharing the selected session. */
export function StartCard({ mirroring, onShare }: { mirroring: Mirroring; onShare(): void }) {
  const { device, devices, session, isBusy, start } = mirroring
  // The fields below change only four of these options. The others go to the host with their
  // default values.
  const [options, setOptions] = useState(androidMirrorDefaults)
  // A session knows its device by the label alone, which some hosts write otherwise than in the list of devices.
  const label = session?.deviceLabel
  // Sharing is barred only if the session surely belongs to another listed device. With 'Idle'
  // selected and a session of 'Tablet', which is in the list, this is true. If no listed device
  // bears the session's label, it may be this device written differently, so sharing stays
  // possible.
  const isOfOtherDevice = label !== '' && label !== device?.label && devices.some((one) => one.label === label)
  return (
    <section aria-label="선택 기기" className="rounded-8 border border-line p-4">
      <div className="flex flex-wrap items-center gap-2">
        <div className="min-w-0 grow basis-40">
          <h3 className="text-muted text-small">선택 기기</h3>
          <p className="truncate font-semibold text-heading text-ink">{device?.label || '기기를 선택하세요'}</p>
        </div>
        <Button icon={<Send size={14} />} disabled={!session || isOfOtherDevice} onClick={onShare}>
          공유
        </Button>
        <Button
          variant="primary"
          icon={<Play size={14} />}
          disabled={!device || !isUsable(device)}
          busy={isBusy}
          onClick={() => start(options)}
        >
          시작
        </Button>
      </div>
      <Fold title="고급 설정" className="mt-3">
        <MirrorOptionFields options={options} onChange={(change) => setOptions({ ...options, ...change })} />
      </Fold>
    </section>
  )
}

interface MirrorOptionFieldsProps {
  options: MirrorOptions
  /**
   * Carries just the field that changed. The card lays it over the current options, so the others
   * are kept.
   */
  onChange(change: Partial<MirrorOptions>): void
}

function MirrorOptionFields({ options, onChange }: MirrorOptionFieldsProps) {
  // A number field that is emptied reports no value, which is stored as 0 so that the options
  // remain numbers.
  const { maxSize, maxFps, audio, showTouches } = options
  return (
    <div className="grid grid-cols-[repeat(auto-fit,minmax(112px,1fr))] gap-3">
      <NumberField label="해상도" step={80} grouped={false} value={maxSize} onChange={(next) => onChange({ maxSize: next ?? 0 })} />
      <NumberField label="FPS" step={5} value={maxFps} onChange={(next) => onChange({ maxFps: next ?? 0 })} />
      <SwitchTile label="오디오" value={audio} onChange={(next) => onChange({ audio: next })} />
      <SwitchTile label="터치 표시" value={showTouches} onChange={(next) => onChange({ showTouches: next })} />
    </div>
  )
}

function SwitchTile({ label, value, onChange }: { label: string; value: boolean; onChange(value: boolean): void }) {
  return (
    <FieldGroup label={label}>
      <Switch aria-label={label} checked={value} onChange={onChange} label={value ? '켜짐' : '꺼짐'} className="h-8" />
    </FieldGroup>
  )
}
