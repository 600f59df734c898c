import type { ChangeEvent, FormEvent } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { endDraft } from '~/foundation/drafts/drafts'
import { useDraft, useDraftInMemory } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'

export interface CameraInput {
  name: string
  ip: string
  username: string
  password: string
}

const empty = { name: '', ip: '', username: '' }
const draftKey = 'cctv-analysis-camera'
const passwordKey = 'cctv-analysis-camera-password'

/** For a form that its user closes, or whose camera is stored. */
export function endCameraForm(): void {
  endDraft(draftKey)
  endDraft(passwordKey)
}

interface CameraFormProps {
  onCancel(): void
  onSave(input: CameraInput): Promise<void>
}

export function CameraForm({ onCancel, onSave }: CameraFormProps) {
  const [typed, setTyped] = useDraft(draftKey, empty)
  const [password, setPassword] = useDraftInMemory(passwordKey, '')
  const input: CameraInput = { ...typed, password }
  const save = useAction(() => onSave(input))
  const field = (name: keyof CameraInput, label: string) => ({
    'aria-label': label,
    placeholder: label,
    autoComplete: 'off',
    value: input[name],
    onChange: ({ target }: ChangeEvent<HTMLInputElement>) =>
      name === 'password' ? setPassword(target.value) : setTyped({ ...typed, [name]: target.value }),
  })
  const submit = (event: FormEvent) => {
    event.preventDefault()
    void save.run()
  }
  return (
    <form aria-label="카메라 추가" onSubmit={submit} className="space-y-2 border-line border-b p-4">
      <TextField {...field('name', '이름 (선택)')} />
      <TextField {...field('ip', 'IP 주소 (예: 192.168.10.117)')} className="[&_input]:font-mono" />
      <TextField {...field('username', '사용자')} />
      <TextField {...field('password', '비밀번호')} type="password" autoComplete="new-password" />
      <div className="flex justify-end gap-2 pt-1">
        <Button variant="plain" disabled={save.isBusy} onClick={onCancel}>
          취소
        </Button>
        <Button type="submit" busy={save.isBusy}>
          저장
        </Button>
      </div>
    </form>
  )
}
