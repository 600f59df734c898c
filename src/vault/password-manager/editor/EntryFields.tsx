/*
 * Renders the fields of an entry's form without owning their values: each edit goes up as a patch,
 * and the new value returns through the form prop. The one state kept here is whether the password
 * is readable. The generator below the password field fills that field through the same patches,
 * and reports a copy separately so that the dialog can warn about it.
 */
import { Eye, EyeOff, Star } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { PasswordStrengthMeter } from '../../opening/PasswordStrengthMeter'
import type { EntryForm } from './entry-form'
import { PasswordGenerator } from './PasswordGenerator'

interface EntryFieldsProps {
  /** Null for a new one. */
  entry: VaultEntry | null
  /**
   * The full set of values to show, with pending edits already merged in.
   */
  form: EntryForm
  /**
   * Carries only the fields that were touched, for example { title: 'Mail' }; the receiver has to
   * merge it with the rest.
   */
  onChange(patch: Partial<EntryForm>): void
  /** A generated password was copied. */
  onTaken(): void
  /**
   * Called by Enter in the title field, even when the title is blank. Whether the form may be
   * saved is for the caller to check.
   */
  onSubmit(): void
}

/**
 * An empty password means different things: for an existing entry the label says that the stored
 * one is kept, while a new entry is just labelled as a password. The personal checkbox shows
 * unchecked and disabled for someone who is not the owner, but form.isPersonal itself is not
 * changed by that. The upgrade hint needs both cipher version 1 and ownership.
 */
export function EntryFields({ entry, form, onChange, onTaken, onSubmit }: EntryFieldsProps) {
  // Covers typed and generated passwords alike, and starts hidden whenever the fields are mounted.
  const [isShown, setShown] = useState(false)
  // Sealed under a colleague's master key, its owner could not read it any more.
  const canBePersonal = !entry || entry.isOwner
  // Children span the full row by default. The fields with col-auto! opt out and share a row in
  // pairs; in a narrow place there is one column anyway.
  return (
    <div className="grid grid-cols-2 gap-3 narrow:grid-cols-1 *:col-span-full">
      <TextField
        autoFocus
        required
        label="제목 *"
        value={form.title}
        onChange={(event) => onChange({ title: event.target.value })}
        onKeyDown={(event) => {
          // Other keys must pass untouched, or nothing could be typed into the title.
          if (!isEnter(event)) return
          // Or the same key press also answers what the save asks.
          event.preventDefault()
          onSubmit()
        }}
      />
      <TextField
        label="사용자명"
        className="col-auto!"
        autoComplete="off"
        value={form.username}
        onChange={(event) => onChange({ username: event.target.value })}
      />
      <TextField
        label="URL"
        className="col-auto!"
        placeholder="https://…"
        autoComplete="off"
        value={form.url}
        onChange={(event) => onChange({ url: event.target.value })}
      />
      <div>
        <TextField
          label={entry && !form.password ? '비밀번호 (비워두면 기존 유지)' : '비밀번호'}
          type={isShown ? 'text' : 'password'}
          autoComplete="new-password"
          spellCheck={false}
          placeholder={entry ? '••••••••' : '비밀번호 입력 또는 아래에서 생성'}
          value={form.password}
          onChange={(event) => onChange({ password: event.target.value })}
          endElement={
            <IconButton size="small" label={isShown ? '비밀번호 숨기기' : '비밀번호 표시'} onClick={() => setShown(!isShown)}>
              {isShown ? <EyeOff /> : <Eye />}
            </IconButton>
          }
        />
        {form.password && <PasswordStrengthMeter password={form.password} />}
      </div>
      <PasswordGenerator onUse={(password) => onChange({ password })} onTaken={onTaken} />
      <Checkbox
        checked={canBePersonal && form.isPersonal}
        disabled={!canBePersonal}
        onChange={(isPersonal) => onChange({ isPersonal })}
        label={
          <span>
            <b>개인 전용 모드</b> — 다른 사용자와 공유 불가. 본인만 복호화 가능.
          </span>
        }
      />
      <TextArea label="메모" rows={3} value={form.memo} onChange={(event) => onChange({ memo: event.target.value })} />
      <TextField
        label="태그 (쉼표 구분)"
        className="col-auto!"
        placeholder="server, ssh"
        value={form.tags}
        onChange={(event) => onChange({ tags: event.target.value })}
      />
      <NumberField
        label="교체 주기 (일)"
        className="col-auto!"
        placeholder="예: 90"
        min={1}
        value={form.rotationIntervalDays}
        onChange={(rotationIntervalDays) => onChange({ rotationIntervalDays })}
      />
      <DateField label="만료일" className="col-auto!" value={form.expiresAt} onChange={(expiresAt) => onChange({ expiresAt })} />
      <Checkbox
        checked={form.favorite}
        onChange={(favorite) => onChange({ favorite })}
        label={
          <span className="inline-flex items-center gap-1.5">
            <Star size={14} className="text-amber-500" />
            즐겨찾기에 추가
          </span>
        }
      />
      {entry?.cipherVersion === 1 && entry.isOwner && (
        <p className="text-amber-800 text-small">
          ⚠ 이 항목은 서버 마스터키로 암호화된 V1 입니다. 공유하지 않은 항목은 비밀번호를 새로 입력하면 zero-knowledge V2/V3 로
          업그레이드됩니다.
        </p>
      )}
    </div>
  )
}
