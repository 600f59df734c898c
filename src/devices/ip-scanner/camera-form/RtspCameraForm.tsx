import { Cctv } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { useDraft, useDraftInMemory } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { FormErrorStrip } from '~/foundation/kit/states/ErrorState'
import { errorMessage } from '~/platform/bridge/errors'
import { withoutTypedLogin } from '../../cameras/stream-urls'
import { presetUrl, registerRtspCamera, rtspVendorPresets } from './camera-registration'

interface RtspCameraFormProps {
  ip: string
  suggestedName: string
  onClose(): void
  onDone(name: string): void
}

/** Registers a host as a camera of the camera player. */
export function RtspCameraForm({ ip, suggestedName, onClose, onDone }: RtspCameraFormProps) {
  const [typed, setTyped, endTyped] = useDraft(`ip-scanner-camera:${ip}`, { name: suggestedName, preset: 'custom', username: '', url: '' })
  // An address with a login in it is whole in memory only.
  const [login, setLogin, endLogin] = useDraftInMemory(`ip-scanner-camera-login:${ip}`, { password: '', url: '' })
  const { password } = login
  const url = withoutTypedLogin(login.url) === typed.url ? login.url : typed.url
  const change = (changed: Partial<typeof typed>) => setTyped((current) => ({ ...current, ...changed }))
  function changeUrl(next: string) {
    const bare = withoutTypedLogin(next)
    change({ url: bare })
    setLogin((current) => ({ ...current, url: bare === next ? '' : next }))
  }
  const end = () => {
    endTyped()
    endLogin()
  }
  const close = () => {
    end()
    onClose()
  }
  const register = useAction(
    async () => {
      const name = await registerRtspCamera(ip, { ...typed, url, password })
      end()
      onDone(name)
    },
    { inline: true, errorText: errorMessage },
  )
  return (
    <Modal
      open
      onClose={close}
      busy={register.isBusy}
      size={460}
      icon={<Cctv size={18} />}
      title="RTSP 카메라 등록"
      description={<span className="font-mono">{ip}</span>}
      bodyClassName="flex flex-col gap-3"
      footer={
        <>
          <Button disabled={register.isBusy} onClick={close}>
            취소
          </Button>
          <Button variant="primary" busy={register.isBusy} onClick={() => void register.run()}>
            등록
          </Button>
        </>
      }
    >
      <TextField
        autoFocus
        label="이름"
        placeholder="현관 카메라"
        value={typed.name}
        onChange={(event) => change({ name: event.target.value })}
      />
      <SelectField
        label="제조사 프리셋 (RTSP URL 자동 채움)"
        value={typed.preset}
        onChange={({ target: { value } }) => change({ preset: value, url: presetUrl(value, ip) })}
      >
        {optionsOf(rtspVendorPresets.map(({ key, label }) => [key, label]))}
      </SelectField>
      <div className="grid grid-cols-2 gap-3">
        <TextField
          label="사용자 (선택)"
          placeholder="viewer"
          autoComplete="off"
          value={typed.username}
          onChange={(event) => change({ username: event.target.value })}
        />
        <TextField
          label="비밀번호 (선택)"
          type="password"
          autoComplete="off"
          value={password}
          onChange={(event) => setLogin((current) => ({ ...current, password: event.target.value }))}
        />
      </div>
      <TextField
        label="RTSP URL"
        placeholder={`rtsp://${ip}:554/stream`}
        className="font-mono"
        value={url}
        onChange={(event) => changeUrl(event.target.value)}
      />
      {register.error && <FormErrorStrip text={register.error} />}
    </Modal>
  )
}
