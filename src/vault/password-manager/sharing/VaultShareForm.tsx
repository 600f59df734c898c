/*
 * Collects who gets access to an entry, at which level and until when, and then grants it. The
 * kind of principal decides what is shown: a user or role list until one is picked, or a fixed
 * principal with a warning for everyone. The grant itself, with its expiry check and key wrapping,
 * is left to grantEntry, which receives the private key from the vault lock. onSaved is called
 * only after the grant has succeeded; on failure the form stays filled in with the error shown.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { dayMs } from '~/foundation/dates/durations'
import { Button } from '~/foundation/kit/buttons/Button'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { Chip } from '~/foundation/kit/marks/Chip'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { oneOf } from '~/platform/bridge/json-fields'
import { type PrincipalType, type VaultEntry, type VaultLevel, vaultLevels } from '~/platform/bridge/tool-records/passwords'
import { vaultFailureText } from '../../failure-text'
import { useVaultLock } from '../../lock/use-vault-lock'
import { midnightUtcOf } from '../editor/entry-form'
import { grantEntry, levelTexts, opensPassword, type Principal } from './grant'
import { RoleChoice, UserChoice } from './PrincipalChoice'

const principalTypes: { key: PrincipalType; label: string }[] = [
  { key: 'user', label: '사용자' },
  { key: 'role', label: '역할' },
  { key: 'everyone', label: '모두' },
]

/**
 * Needs no picking, so choosing this tab fills in the principal at once and enables the grant
 * button.
 */
const everyone: Principal = { principalType: 'everyone', principalId: '', principalLabel: '모두' }

interface VaultShareFormProps {
  entry: VaultEntry
  onCancel(): void
  onSaved(): void
}

/**
 * Warns when the chosen level promises more than the entry's encryption can give. Sharing a
 * version 3 entry with a role at "use" shows the hint, since no key is wrapped for roles; at
 * "view" it stays away, because that level does not promise the password.
 */
export function VaultShareForm({ entry, onCancel, onSaved }: VaultShareFormProps) {
  // May be null. That matters only for a grant that needs a wrapped key, where wrapFor rejects it
  // with a message.
  const { privateKey } = useVaultLock()
  const [type, setType] = useState<PrincipalType>('user')
  // Null means that nobody is chosen yet: the list is shown and the grant button is disabled.
  // Removing the chip leads back to this state.
  const [principal, setPrincipal] = useState<Principal | null>(null)
  // "use" is the starting level and also the fallback should the select field deliver a value
  // outside vaultLevels.
  const [level, setLevel] = useState<VaultLevel>('use')
  // The day as text, turned into midnight UTC on sending. The first selectable day is reckoned in
  // UTC too: late on the 10th UTC it is the 11th, even where the local calendar already shows the
  // 11th.
  const [expiry, setExpiry] = useState('')
  // A grant ends when its day begins in UTC, so that today's would be over at once.
  const [firstExpiry] = useState(() => new Date(Date.now() + dayMs).toISOString().slice(0, 10))
  const { run, isBusy, error } = useAction(
    async () => {
      // Its result is not used, so it can stop the grant only by throwing; it must therefore stay
      // ahead of the call that sends.
      requireReadFields()
      // The button is already disabled in this case; the check also narrows the type for the
      // spread below.
      if (!principal) return
      await grantEntry(entry, { ...principal, level, expiresAt: midnightUtcOf(expiry) }, privateKey)
      onSaved()
    },
    { inline: true, errorText: vaultFailureText },
  )
  return (
    <section aria-label="권한 추가" className="flex flex-col gap-3 rounded-8 border border-line p-3">
      <SegmentedTabs
        label="대상"
        className="self-start"
        items={principalTypes}
        selected={type}
        onSelect={(next) => {
          setType(next)
          // A principal belongs to its kind, so a switch has to replace it. Otherwise a user
          // picked earlier would be granted access while the role tab is selected.
          setPrincipal(next === 'everyone' ? everyone : null)
        }}
      />
      {type === 'everyone' && (
        <p role="alert" className="text-amber-800 text-small">
          ⚠ 로그인한 모든 사용자가 선택한 권한으로 이 항목에 접근할 수 있게 됩니다.
        </p>
      )}
      {type !== 'everyone' && principal && (
        <div>
          <Chip text={principal.principalLabel} onRemove={() => setPrincipal(null)} />
        </div>
      )}
      {type === 'user' && !principal && <UserChoice needsVault={entry.cipherVersion === 3} onChoose={setPrincipal} />}
      {type === 'role' && !principal && <RoleChoice onChoose={setPrincipal} />}
      <div className="grid grid-cols-2 gap-3 narrow:grid-cols-1">
        <SelectField label="권한 레벨" value={level} onChange={(event) => setLevel(oneOf(vaultLevels)(event.target.value) ?? 'use')}>
          {optionsOf(vaultLevels.map((one) => [one, levelTexts[one]]))}
        </SelectField>
        <DateField
          label="만료 (선택)"
          hint={`${firstExpiry}부터 선택할 수 있습니다`}
          min={firstExpiry}
          value={expiry}
          onChange={setExpiry}
        />
      </div>
      {level !== 'view' && !opensPassword(entry, type) && (
        <p className="text-amber-800 text-small">이 권한으로는 항목만 보이고 비밀번호는 열 수 없습니다.</p>
      )}
      {error && <ErrorStrip text={error} />}
      <div className="flex justify-end gap-2">
        <Button disabled={isBusy} onClick={onCancel}>
          취소
        </Button>
        <Button variant="primary" busy={isBusy} disabled={!principal} onClick={() => void run()}>
          {isBusy ? '저장 중…' : '권한 부여'}
        </Button>
      </div>
    </section>
  )
}
