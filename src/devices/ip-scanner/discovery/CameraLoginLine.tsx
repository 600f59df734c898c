import { KeyRound } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import type { DeviceLogin } from './discovered-devices'

export interface CameraLoginProps {
  login: DeviceLogin
  changeLogin(change: Partial<DeviceLogin>): void
  isBusy: boolean
}

/** Asked for once the camera has refused to tell its streams. */
export function CameraLoginLine({ login, changeLogin, isBusy, onPlay }: CameraLoginProps & { onPlay(): void }) {
  return (
    <div className="mt-2 flex items-center gap-2 pl-6">
      <KeyRound size={16} className="shrink-0 text-faint" />
      <LoginFields login={login} changeLogin={changeLogin} onEnter={onPlay} />
      <Button busy={isBusy} onClick={onPlay}>
        로그인·재생
      </Button>
    </div>
  )
}

export function LoginFields({ login, changeLogin, onEnter }: Omit<CameraLoginProps, 'isBusy'> & { onEnter?(): void }) {
  return (
    <>
      <TextField
        aria-label="계정"
        placeholder="viewer"
        autoComplete="off"
        className="flex-1"
        value={login.username}
        onChange={(event) => changeLogin({ username: event.target.value })}
      />
      <TextField
        aria-label="비밀번호"
        placeholder="비밀번호"
        type="password"
        autoComplete="off"
        className="flex-1"
        value={login.password}
        onChange={(event) => changeLogin({ password: event.target.value })}
        onKeyDown={(event) => isEnter(event) && onEnter?.()}
      />
    </>
  )
}
