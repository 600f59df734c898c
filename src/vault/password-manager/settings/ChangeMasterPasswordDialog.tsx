/*
 * Asks for the current and the new master password, plus the PIN where one is enrolled, and hands
 * them to changeMasterPassword. The typed text lives in one state object, from which each render
 * works out the field errors and whether the submit button is open. useAction runs the change and
 * supplies the busy state and the error text. After a success DoneDialog takes the form's place
 * and closes with true, while cancelling closes without a value.
 */
import { useId, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextField } from '~/foundation/kit/fields/TextField'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { vaultFailureText } from '../../failure-text'
import { isPin } from '../../lock/pin'
import { useVaultLock } from '../../lock/use-vault-lock'
import { PasswordStrengthMeter } from '../../opening/PasswordStrengthMeter'
import { PinInput } from '../../opening/PinInput'
import { isGoodMasterPassword } from '../../opening/strength'
import { DoneDialog } from './DoneDialog'
import { SettingsForm } from './SettingsForm'

const doneShownMs = 1000
const emptyForm = { current: '', next: '', repeated: '', pin: '' }

/** `onClose` gets true after a change. */
export function ChangeMasterPasswordDialog({ onClose }: { onClose(isChanged?: boolean): void }) {
  const { pin, changeMasterPassword } = useVaultLock()
  // The submit button stands in the modal's footer, outside the form's own content, and is tied to
  // the form by this id.
  const formId = useId()
  const [form, setForm] = useState(emptyForm)
  const [isDone, setDone] = useState(false)
  // Patches the latest state and not the one of this render, so two changes in a row don't undo
  // each other.
  const change = (patch: Partial<typeof emptyForm>) => setForm((before) => ({ ...before, ...patch }))
  const { current, next, repeated } = form

  const { run, isBusy, error } = useAction(
    async () => {
      // currentPin is left out altogether where no PIN is enrolled. Where there is one it has to
      // go along, as the dialog promises that the same PIN still unlocks afterwards.
      await changeMasterPassword({ currentPassword: current, newPassword: next, ...(pin.enrolled && { currentPin: form.pin }) })
      // This component stays mounted while DoneDialog is shown, so the passwords would otherwise
      // stay in its state. A failed change throws before this line and leaves the fields filled
      // for another try.
      setForm(emptyForm)
      setDone(true)
    },
    { inline: true, errorText: vaultFailureText },
  )
  // Two empty fields don't count as the same, or an untouched form would open with an error.
  const isSame = next !== '' && next === current
  // isGoodMasterPassword gets the repetition too, so the two new fields are judged together. The
  // PIN matters only where one is enrolled, since its field is hidden otherwise.
  const isReady = current !== '' && !isSame && isGoodMasterPassword(next, repeated) && (!pin.enrolled || isPin(form.pin))

  // Has to stay below the hooks, which React needs to run in the same order on every render.
  if (isDone) {
    return (
      <DoneDialog title="✓ 변경 완료" shownMs={doneShownMs} onClose={() => onClose(true)}>
        새 마스터 비밀번호와 기존 PIN 으로 잠금 해제할 수 있습니다.
      </DoneDialog>
    )
  }
  return (
    <Modal
      open
      title="마스터 비밀번호 변경"
      busy={isBusy}
      onClose={() => onClose()}
      footer={
        <>
          <Button disabled={isBusy} onClick={() => onClose()}>
            취소
          </Button>
          <Button variant="primary" type="submit" form={formId} busy={isBusy} disabled={!isReady}>
            {isBusy ? '변경 중…' : '변경'}
          </Button>
        </>
      }
    >
      <SettingsForm id={formId} onSubmit={() => void run()}>
        <NoticeStrip level="warn">
          <b>새 마스터 비밀번호를 분실하면 복구 불가</b>합니다. 안전한 곳에 따로 기록한 뒤 변경하세요.
        </NoticeStrip>
        <TextField
          autoFocus
          label="현재 마스터 비밀번호"
          type="password"
          autoComplete="off"
          value={current}
          onChange={(event) => change({ current: event.target.value })}
        />
        <div>
          <TextField
            label="새 마스터 비밀번호"
            type="password"
            autoComplete="off"
            placeholder="최소 8자 권장"
            error={isSame ? '현재와 동일합니다. 다른 값으로 변경하세요.' : undefined}
            value={next}
            onChange={(event) => change({ next: event.target.value })}
          />
          <PasswordStrengthMeter password={next} />
        </div>
        <TextField
          label="한 번 더"
          type="password"
          autoComplete="off"
          error={repeated && repeated !== next ? '동일하지 않습니다.' : undefined}
          value={repeated}
          onChange={(event) => change({ repeated: event.target.value })}
        />
        {pin.enrolled && (
          <PinInput
            label="현재 PIN (변경 후 동일 PIN 으로 잠금 해제)"
            autoFocus={false}
            value={form.pin}
            onChange={(typed) => change({ pin: typed })}
          />
        )}
        {error && (
          <NoticeStrip level="error" className="whitespace-pre-line">
            {error}
          </NoticeStrip>
        )}
      </SettingsForm>
    </Modal>
  )
}
