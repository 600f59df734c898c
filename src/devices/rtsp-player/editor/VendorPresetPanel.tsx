import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import type { CameraStreamProfile } from '../store/records'
import { CameraTextField } from './CameraTextField'
import { presetFallbacks, presetStreams, vendorStreamPresets } from './presets'

/** Makes the usual addresses of a camera's make. */
export function VendorPresetPanel({ onApply }: { onApply(vendor: string, streams: CameraStreamProfile[]): void }) {
  const [inputs, setInputs] = useState({ user: '', password: '', host: '' })
  return (
    <div className="mt-2 rounded-8 bg-sunken p-3">
      <div className="grid grid-cols-[repeat(auto-fit,minmax(160px,1fr))] gap-3">
        <CameraTextField
          caption="user"
          placeholder={presetFallbacks.user}
          value={inputs.user}
          onChange={(user) => setInputs({ ...inputs, user })}
        />
        <CameraTextField
          caption="password"
          type="password"
          autoComplete="new-password"
          value={inputs.password}
          onChange={(password) => setInputs({ ...inputs, password })}
        />
        <CameraTextField
          caption="host (IP)"
          placeholder={presetFallbacks.host}
          value={inputs.host}
          onChange={(host) => setInputs({ ...inputs, host })}
        />
      </div>
      <div className="mt-3 flex flex-wrap gap-2">
        {Object.keys(vendorStreamPresets).map((vendor) => (
          <Button key={vendor} size="small" onClick={() => onApply(vendor, presetStreams(vendor, inputs))}>
            {vendor}
          </Button>
        ))}
      </div>
      <p className="mt-2 text-muted text-small">선택 시 해당 벤더의 일반 stream URL 들이 자동 채워집니다. 이후 수동으로 미세 조정 가능.</p>
    </div>
  )
}
