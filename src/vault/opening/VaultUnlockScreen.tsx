/*
 * Asks for a PIN or the master password and hands it to the vault lock. The screen owns the chosen
 * way and the error text, while the two forms below own what is typed and report failures upwards.
 * Neither form moves on after a success: VaultGate replaces this screen once the lock's state is
 * no longer locked. The way shown is derived on each render, so losing the PIN switches the form
 * without another click.
 */
import { LockKeyhole } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { vaultFailureText } from '../failure-text'
import { autoLockMinutes } from '../lock/idle-lock'
import { useVaultLock } from '../lock/use-vault-lock'
import { PinInput } from './PinInput'
import { VaultCard } from './VaultCard'
import { VaultStepHeader } from './VaultStepHeader'

/** Opens a locked vault, by PIN where this device has one. */
export function VaultUnlockScreen() {
  const { config, pin } = useVaultLock()
  // Read once, at mount. A later loss of the PIN does not touch the choice; the mode below falls
  // back instead. With the choice at 'pin' and enrolled turned false, the mode is 'master' and the
  // switch button is gone as well.
  const [choice, setChoice] = useState(pin.enrolled ? 'pin' : 'master')
  // The fifth wrong PIN takes it away.
  const mode = choice === 'pin' && pin.enrolled ? 'pin' : 'master'
  /** Outlives the way it was tried by: the fifth wrong PIN is told above the field for the password. */
  const [error, setError] = useState<string>()
  const title = mode === 'pin' ? 'PIN 으로 잠금 해제' : 'vault 잠금 해제'
  // Keyed by the way in use, but each text names the other one, as it labels the button that
  // switches.
  const ways = { pin: '마스터 비밀번호로 해제', master: 'PIN 으로 해제' }

  return (
    <VaultCard label={title}>
      <VaultStepHeader
        icon={<LockKeyhole />}
        title={title}
        subtitle={
          <>
            <span className="font-mono">{config?.userId || '사용자'}</span>
            {mode === 'pin' ? ' · PIN 4자리' : ' 의 마스터 비밀번호'}
          </>
        }
      />
      {mode === 'pin' ? <PinUnlock error={error} onError={setError} /> : <MasterUnlock error={error} onError={setError} />}
      {pin.enrolled && (
        <Button
          variant="plain"
          onClick={() => {
            setChoice(mode === 'pin' ? 'master' : 'pin')
            // A failure of the way just left would mislead above the other field. The automatic
            // fallback to the password does not pass through here, so its message stays.
            setError(undefined)
          }}
        >
          {ways[mode]}
        </Button>
      )}
      <div className="border-line border-t pt-3 text-muted text-small">
        <p>{autoLockMinutes()}분 동안 활동이 없으면 자동으로 다시 잠깁니다.</p>
        <p>마스터 비밀번호는 서버로 전송되지 않습니다 (Zero-Knowledge).</p>
      </div>
    </VaultCard>
  )
}

interface UnlockProps {
  error: string | undefined
  /**
   * Undefined clears the text.
   */
  onError(text: string | undefined): void
}

/**
 * Submits through PinInput, without a button. A failure empties the field and puts its text into
 * the screen's state, since this form is unmounted when the PIN is no longer enrolled. The
 * remaining tries show only after at least one attempt and while no error text takes their place.
 */
function PinUnlock({ error, onError }: UnlockProps) {
  const { pin: state, unlockWithPin } = useVaultLock()
  const [pin, setPin] = useState('')
  const { run, isBusy } = useAction(unlockWithPin, {
    onFailure(failure) {
      setPin('')
      onError(vaultFailureText(failure))
    },
  })
  return (
    <>
      <PinInput
        aria-label="PIN 4자리"
        // The field loses the focus while it is disabled, and is ready for the next try afterwards.
        key={isBusy ? 'busy' : 'ready'}
        disabled={isBusy}
        value={pin}
        onChange={(typed) => {
          setPin(typed)
          // Typing again ends the last error, which lets the count of remaining tries show.
          onError(undefined)
        }}
        onSubmit={(typed) => void run(typed)}
      />
      {error && <ErrorStrip text={error} />}
      {!error && state.attempts > 0 && <p className="text-muted text-small">남은 시도 {state.attemptsLeft}회</p>}
    </>
  )
}

/**
 * The typed password is cleared only after unlock has succeeded. After a failure it stays in the
 * field, so that a typing mistake can be corrected.
 */
function MasterUnlock({ error, onError }: UnlockProps) {
  const { unlock } = useVaultLock()
  const [password, setPassword] = useState('')
  const { run, isBusy } = useAction(
    async () => {
      onError(undefined)
      await unlock(password)
      setPassword('')
    },
    { onFailure: (failure) => onError(vaultFailureText(failure)) },
  )
  // Enter in the field reaches this even while the button is disabled, so the empty password has
  // to be stopped here too.
  const submit = () => password && void run()
  return (
    <>
      <TextField
        autoFocus
        aria-label="마스터 비밀번호"
        type="password"
        autoComplete="off"
        placeholder="마스터 비밀번호"
        value={password}
        onChange={(event) => setPassword(event.target.value)}
        onKeyDown={(event) => isEnter(event) && submit()}
      />
      {error && <ErrorStrip text={error} />}
      <Button variant="primary" busy={isBusy} disabled={!password} onClick={submit}>
        {isBusy ? '확인 중…' : '잠금 해제'}
      </Button>
    </>
  )
}
