import { Cctv } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { FormErrorStrip } from '~/foundation/kit/states/ErrorState'
import { errorMessage } from '~/platform/bridge/errors'
import { type CameraFormFields, presetUrl, registerRtspCamera, rtspVendorPresets } from './camera-registration'

interface RtspCameraFormProps {
  ip: string
  suggestedName: string
  onClose(): void
  onDone(name: string): void
}

/** Registers a host as a camera of the camera player. */
export function RtspCameraForm({ ip, suggestedName, onClose, onDone }: RtspCameraFormProps) {
  const [fields, setFields] = useState<CameraFormFields>({ name: suggestedName, preset: 'custom', username: '', password: '', url: '' })
  const change = (changed: Partial<CameraFormFields>) => setFields((current) => ({ ...current, ...changed }))
  const register = useAction(async () => onDone(await registerRtspCamera(ip, fields)), { inline: true, errorText: errorMessage })
  return (
    <Modal
      open
      onClose={onClose}
      busy={register.isBusy}
      size={460}
      icon={<Cctv size={18} />}
      title="RTSP 카메라 등록"
      description={<span className="font-mono">{ip}</span>}
      bodyClassName="flex flex-col gap-3"
      footer={
        <>
          <Button disabled={register.isBusy} onClick={onClose}>
            취소
          </Button>
          <Button variant="primary" busy={register.isBusy} onClick={() => void register.run()}>
            등록
          </Button>
        </>
      }
    >
      <TextField label="이름" placeholder="현관 카메라" value={fields.name} onChange={(event) => change({ name: event.target.value })} />
      <SelectField
        label="제조사 프리셋 (RTSP URL 자동 채움)"
        value={fields.preset}
        onChange={({ target: { value } }) => change({ preset: value, url: presetUrl(value, ip) })}
      >
        {optionsOf(rtspVendorPresets.map(({ key, label }) => [key, label]))}
      </SelectField>
      <div className="grid grid-cols-2 gap-3">
        <TextField
          label="사용자 (선택)"
          placeholder="viewer"
          autoComplete="off"
          value={fields.username}
          onChange={(event) => change({ username: event.target.value })}
        />
        <TextField
          label="비밀번호 (선택)"
          type="password"
          autoComplete="off"
          value={fields.password}
          onChange={(event) => change({ password: event.target.value })}
        />
      </div>
      <TextField
        label="RTSP URL"
        placeholder={`rtsp://${ip}:554/stream`}
        className="font-mono"
        value={fields.url}
        onChange={(event) => change({ url: event.target.value })}
      />
      {register.error && <FormErrorStrip text={register.error} />}
    </Modal>
  )
}
