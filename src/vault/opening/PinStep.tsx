/*
 * Lets the user choose a PIN right after the vault was made, or go on without one. The first field
 * only fills local state; the fourth digit of the second starts the action by itself, as does the
 * button. The action compares both, has the lock enroll the PIN with the master password, and then
 * calls onEnrolled. NoPinStep takes its place where no PIN can be stored, and offers only the way
 * on.
 */
import { KeySquare, LockKeyhole } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { InlineCode } from '~/foundation/kit/marks/InlineCode'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { vaultFailureText } from '../failure-text'
import { isPin } from '../lock/pin'
import { useVaultLock } from '../lock/use-vault-lock'
import { PinInput } from './PinInput'
import { VaultCard } from './VaultCard'
import { VaultStepHeader } from './VaultStepHeader'

interface PinStepProps {
  /**
   * Needed because enrollPin derives the master bits from it anew and checks them before saving.
   */
  masterPassword: string
  onEnrolled(): void
  onSkip(): void
}

export function PinStep({ masterPassword, onEnrolled, onSkip }: PinStepProps) {
  const { pin: state, enrollPin } = useVaultLock()
  const [pin, setPin] = useState('')
  const [repeated, setRepeated] = useState('')
  const { run, isBusy, error } = useAction(
    async (typed: string) => {
      // `typed` comes from the second field directly. PinInput submits from a timeout set while
      // typing, when this closure's `repeated` may still be "123" for a typed "1234".
      if (typed !== pin) throw new Error('PIN 이 일치하지 않습니다')
      await enrollPin(pin, masterPassword)
      onEnrolled()
    },
    { inline: true, errorText: vaultFailureText },
  )
  // Nothing happens while either PIN is incomplete. With "1234" and "1243" the action runs and
  // reports the mismatch; the button is disabled in that case, so the message comes from the
  // submit while typing.
  const submit = (typed: string) => isPin(pin) && isPin(typed) && void run(typed)

  return (
    <VaultCard label="평소 잠금 해제용 PIN">
      <VaultStepHeader icon={<KeySquare />} title="평소 잠금 해제용 PIN" subtitle="2 / 2  ·  4자리 숫자. OS 안전 저장소에 보관됩니다." />
      <div className="text-small text-soft">
        <p>
          · 평소엔 <b>4자리 PIN</b> 으로 빠르게 잠금 해제합니다.
        </p>
        <p>· 5회 오류 시 자동 잠금 → 마스터 비밀번호 재입력이 필요합니다.</p>
        <p>· 저장소 백엔드: {state.backendName}</p>
        <p>
          · 마스터 비밀번호는 서버는 물론 <b>OS 안전 저장소에도 저장되지 않습니다</b>.
        </p>
      </div>
      <div className="grid grid-cols-2 gap-3">
        <PinInput label="PIN 4자리" disabled={isBusy} value={pin} onChange={setPin} />
        <PinInput label="한 번 더" autoFocus={false} disabled={isBusy} value={repeated} onChange={setRepeated} onSubmit={submit} />
      </div>
      {error && <ErrorStrip text={error} />}
      <div className="flex justify-end gap-2">
        <Button variant="plain" disabled={isBusy} onClick={onSkip}>
          건너뛰기
        </Button>
        <Button variant="primary" busy={isBusy} disabled={!isPin(pin) || pin !== repeated} onClick={() => submit(repeated)}>
          {isBusy ? '저장 중…' : 'PIN 등록'}
        </Button>
      </div>
    </VaultCard>
  )
}

/** In place of the PIN where the system has no safe place for it. */
export function NoPinStep({ onSkip }: { onSkip(): void }) {
  // Read just for the name of the storage that the text mentions; nothing is enrolled here.
  const { pin } = useVaultLock()
  return (
    <VaultCard label="PIN 사용 불가 환경">
      <VaultStepHeader icon={<LockKeyhole />} title="PIN 사용 불가 환경" subtitle="OS 안전 저장소를 사용할 수 없습니다." />
      <p className="text-soft">현재 환경에서 OS 안전 저장소({pin.backendName}) 가 암호화 보장이 없어 PIN 을 안전하게 저장할 수 없습니다.</p>
      <p className="text-soft">
        마스터 비밀번호로만 잠금 해제하는 모드로 진행합니다. Linux 라면 <InlineCode>libsecret</InlineCode>/
        <InlineCode>gnome-keyring</InlineCode> 또는 KDE <InlineCode>kwallet</InlineCode> 을 설치하고 데스크톱 세션 잠금 해제 상태에서
        재실행하세요.
      </p>
      <Button variant="primary" autoFocus onClick={onSkip}>
        마스터 비밀번호 전용으로 계속
      </Button>
    </VaultCard>
  )
}
