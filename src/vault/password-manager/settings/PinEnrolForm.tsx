/*
 * Collects the master password and a new PIN typed twice, and passes them to enrollPin. The same
 * form serves a first PIN and a replacement; only the wording differs, fixed when the form opens.
 * What follows is up to the parent, which gets a finished sentence through onEnrolled and decides
 * by onBack whether there is somewhere to return to.
 */
import { useId, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextField } from '~/foundation/kit/fields/TextField'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { vaultFailureText } from '../../failure-text'
import { isPin } from '../../lock/pin'
import { useVaultLock } from '../../lock/use-vault-lock'
import { PinInput } from '../../opening/PinInput'
import { SettingsForm } from './SettingsForm'

interface PinEnrolFormProps {
  /**
   * Gets the text to show as the result, such as 'PIN 변경 완료'.
   */
  onEnrolled(text: string): void
  /** Where there is a PIN to go back to. */
  onBack?(): void
  /**
   * Also serves the footer's plain button where onBack is missing, and the button then reads as
   * cancel.
   */
  onClose(): void
}

export function PinEnrolForm({ onEnrolled, onBack, onClose }: PinEnrolFormProps) {
  // Renamed because pin is the typed value in this component.
  const { pin: state, enrollPin } = useVaultLock()
  const formId = useId()
  const [password, setPassword] = useState('')
  const [pin, setPin] = useState('')
  const [repeated, setRepeated] = useState('')
  // The title stays what it was while the new PIN is on its way.
  const [deed] = useState(state.enrolled ? 'PIN 변경' : 'PIN 등록')
  const { run, isBusy, error } = useAction(
    async () => {
      // A failure throws here, so the parent hears nothing and the form stays open with its text
      // and the error.
      await enrollPin(pin, password)
      onEnrolled(`${deed} 완료`)
    },
    { inline: true, errorText: vaultFailureText },
  )
  // The mismatch is pointed out only once the repetition is a full PIN, so nobody is warned
  // halfway through typing. The submit button stays disabled until both agree.
  return (
    <Modal
      open
      title={deed}
      description="마스터 비밀번호 확인 후 4자리 PIN 설정"
      closeOnBackdrop={false}
      busy={isBusy}
      onClose={onClose}
      footer={
        <>
          <Button variant="plain" disabled={isBusy} onClick={onBack ?? onClose}>
            {onBack ? '뒤로' : '취소'}
          </Button>
          <Button variant="primary" type="submit" form={formId} busy={isBusy} disabled={!password || !isPin(pin) || pin !== repeated}>
            {isBusy ? '저장 중…' : deed}
          </Button>
        </>
      }
    >
      <SettingsForm id={formId} onSubmit={() => void run()}>
        <div className="text-small text-soft">
          <p>· 평소엔 4자리 PIN 으로 빠르게 잠금 해제합니다.</p>
          <p>· 5회 오류 시 자동 잠금 → 마스터 비밀번호 재입력이 필요합니다.</p>
          <p>· 저장소: {state.backendName}</p>
        </div>
        <TextField
          autoFocus
          label="마스터 비밀번호"
          type="password"
          autoComplete="off"
          value={password}
          onChange={(event) => setPassword(event.target.value)}
        />
        <div className="grid grid-cols-2 gap-3">
          <PinInput label="새 PIN 4자리" autoFocus={false} value={pin} onChange={setPin} />
          <PinInput
            label="한 번 더"
            autoFocus={false}
            error={isPin(repeated) && repeated !== pin ? 'PIN 이 일치하지 않습니다.' : undefined}
            value={repeated}
            onChange={setRepeated}
          />
        </div>
        {error && <ErrorStrip text={error} />}
      </SettingsForm>
    </Modal>
  )
}
