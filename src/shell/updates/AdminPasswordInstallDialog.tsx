/*
 * Opens a password dialog when `installAuthEvent` is fired on the window, and passes what is typed
 * to the host's installer. One nullable state value drives it: null is closed, an attempt is open,
 * and a busy attempt can be neither closed nor sent again. A refusal returns the dialog to editing
 * with the reason shown, while success leaves it busy until the restart.
 */
import { ShieldCheck } from 'lucide-react'
import { type FormEvent, useEffect, useId, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextField } from '~/foundation/kit/fields/TextField'
import { installAuthEvent } from './install-request'

/** What the dialog holds while it is open; the password lives nowhere else. */
interface Attempt {
  password: string
  error?: string
  isBusy: boolean
}

/**
 * Shared as a constant because state is replaced and not mutated; each opening starts from it with
 * an empty password and no error.
 */
const freshAttempt: Attempt = { password: '', isBusy: false }

/** Asks for the administrator's password where the host needs one to install an update. */
export function AdminPasswordInstallDialog() {
  const formId = useId()
  const [attempt, setAttempt] = useState<Attempt | null>(null)
  useEffect(() => {
    const open = () => setAttempt(freshAttempt)
    window.addEventListener(installAuthEvent, open)
    return () => window.removeEventListener(installAuthEvent, open)
  }, [])

  const { password, error, isBusy } = attempt ?? freshAttempt
  const close = () => {
    // Closing drops the password with the attempt, but during an install it would also lose the
    // place where a refusal is reported.
    if (!isBusy) setAttempt(null)
  }
  const submit = async (event: FormEvent) => {
    event.preventDefault()
    // Submitting from the keyboard can bypass the disabled button, so both conditions are checked
    // here too.
    if (isBusy || !password) return
    // Leaving out `error` clears the previous refusal while the new try runs.
    setAttempt({ password, isBusy: true })
    const reason = await install(password)
    // Without a reason the application is about to restart.
    if (reason) setAttempt((current) => current && { ...current, error: reason, isBusy: false })
  }
  return (
    <Modal
      open={attempt !== null}
      onClose={close}
      size="sm"
      icon={<ShieldCheck size={18} />}
      title="관리자 인증으로 설치"
      description="업데이트 설치에 관리자 권한이 필요합니다. 이 컴퓨터의 관리자(sudo) 암호를 입력하세요."
      showCloseButton={!isBusy}
      footer={
        <>
          <Button disabled={isBusy} onClick={close}>
            취소
          </Button>
          <Button type="submit" form={formId} variant="primary" busy={isBusy} disabled={!password}>
            {isBusy ? '설치 중…' : '설치하고 재시작'}
          </Button>
        </>
      }
    >
      <form id={formId} onSubmit={(event) => void submit(event)}>
        <TextField
          type="password"
          autoComplete="current-password"
          autoFocus
          aria-label="관리자 암호"
          placeholder="관리자 암호"
          value={password}
          disabled={isBusy}
          error={error}
          onChange={(event) => setAttempt({ password: event.target.value, error, isBusy: false })}
        />
        <p className="mt-3 text-muted text-small">
          암호는 설치 명령에만 사용되고 저장되지 않습니다. 설치가 끝나면 앱이 새 버전으로 다시 시작됩니다.
        </p>
      </form>
    </Modal>
  )
}

/** Why it did not work; nothing when the application restarts into the new version. */
async function install(password: string): Promise<string | undefined> {
  try {
    const result = await api.update?.installWithPassword?.(password)
    // A missing host method gives an undefined result, which counts as failure. The fallback text
    // also replaces an empty reason, since the caller takes a falsy answer for success.
    return result?.ok ? undefined : result?.reason || '설치에 실패했습니다.'
  } catch {
    return '설치 요청에 실패했습니다. 앱을 최신 버전으로 다시 시도하세요.'
  }
}
