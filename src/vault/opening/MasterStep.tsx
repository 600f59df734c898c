/*
 * Asks twice for a new master password and makes the vault with it. The two fields live in local
 * state, and Enter or the button starts the action once isGoodMasterPassword accepts both. The
 * action waits for the lock's setup and then passes the password on through onCreated. Failures
 * become text for the strip above the button; an already existing vault is also told by a toast,
 * because the lock's state has moved on by then.
 */
import { ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { toast } from '~/foundation/toast/toast'
import { vaultFailureText } from '../failure-text'
import { useVaultLock } from '../lock/use-vault-lock'
import { VaultExistsError } from '../lock/vault-lock'
import { PasswordStrengthMeter } from './PasswordStrengthMeter'
import { isGoodMasterPassword } from './strength'
import { VaultCard } from './VaultCard'
import { VaultStepHeader } from './VaultStepHeader'

/**
 * onCreated receives the password in plain text: the lock keeps only keys, and enrolling a PIN
 * needs the password again.
 */
export function MasterStep({ onCreated }: { onCreated(masterPassword: string): void }) {
  const { setup } = useVaultLock()
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')
  const { run, isBusy, error } = useAction(
    async () => {
      // Has to finish first. If it rejects, onCreated is not called and no PIN is offered for a
      // vault that was not made.
      await setup(password)
      onCreated(password)
    },
    {
      errorText: vaultFailureText,
      // The unlock screen has taken this one's place.
      onFailure: (failure) => failure instanceof VaultExistsError && toast(failure.message, 'warn'),
    },
  )
  const isReady = isGoodMasterPassword(password, repeated)
  // Enter in a field does not pass through the button, so its disabled state is no protection and
  // the check is repeated here.
  const submit = () => isReady && void run()

  return (
    <VaultCard label="비밀번호 vault 만들기">
      <VaultStepHeader icon={<ShieldCheck />} title="비밀번호 vault 만들기" subtitle="1 / 2  ·  마스터 비밀번호로 보호되는 개인 저장소" />
      <NoticeStrip level="warn">
        <b>마스터 비밀번호 분실 시 복구 불가</b>합니다 — 서버 관리자도 평문에 접근할 수 없습니다. 안전한 곳에 따로 기록하세요.
      </NoticeStrip>
      <div>
        <TextField
          autoFocus
          label="마스터 비밀번호"
          type="password"
          autoComplete="off"
          placeholder="최소 8자 권장"
          disabled={isBusy}
          value={password}
          onChange={(event) => setPassword(event.target.value)}
          onKeyDown={(event) => isEnter(event) && submit()}
        />
        <PasswordStrengthMeter password={password} />
      </div>
      <TextField
        label="한 번 더"
        type="password"
        autoComplete="off"
        disabled={isBusy}
        error={repeated && repeated !== password ? '동일하지 않습니다.' : undefined}
        value={repeated}
        onChange={(event) => setRepeated(event.target.value)}
        onKeyDown={(event) => isEnter(event) && submit()}
      />
      {error && <ErrorStrip text={error} />}
      <Button variant="primary" busy={isBusy} disabled={!isReady} onClick={submit}>
        {isBusy ? '설정 중…' : '다음 — PIN 설정'}
      </Button>
    </VaultCard>
  )
}
