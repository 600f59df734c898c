import { NumberField } from '~/foundation/kit/fields/NumberField'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import type { CameraStreamProfile } from '../store/records'
import { CameraTextField } from './CameraTextField'

const transports = [
  { transport: 'tcp', label: 'TCP' },
  { transport: 'udp', label: 'UDP' },
  { transport: 'auto', label: '자동' },
] as const

const figures = [
  { field: 'width', caption: '너비', placeholder: '1920' },
  { field: 'height', caption: '높이', placeholder: '1080' },
  { field: 'fps', caption: 'FPS', placeholder: '25' },
  { field: 'bitrate_kbps', caption: 'Bitrate (kbps)', placeholder: '1500' },
] as const

interface StreamDetailFieldsProps {
  stream: CameraStreamProfile
  onChange(changes: Partial<CameraStreamProfile>): void
}

/** What few people change. */
export function StreamDetailFields({ stream, onChange }: StreamDetailFieldsProps) {
  return (
    <div className="grid grid-cols-[repeat(auto-fit,minmax(110px,1fr))] gap-3">
      {stream.protocol === 'rtsp' && (
        <SelectField
          label="Transport"
          value={stream.transport ?? 'tcp'}
          onChange={(event) => onChange({ transport: transports.find(({ transport }) => transport === event.target.value)?.transport })}
        >
          {optionsOf(transports.map(({ transport, label }) => [transport, label]))}
        </SelectField>
      )}
      <CameraTextField
        caption="Codec"
        placeholder="h264"
        value={stream.codec_hint}
        onChange={(value) => onChange({ codec_hint: value || undefined })}
      />
      {figures.map(({ field, caption, placeholder }) => (
        <NumberField
          key={field}
          label={caption}
          placeholder={placeholder}
          min={0}
          decimals={2}
          grouped={false}
          value={stream[field] ?? null}
          onChange={(value) => onChange({ [field]: value || undefined })}
        />
      ))}
    </div>
  )
}
