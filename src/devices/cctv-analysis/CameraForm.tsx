import type { ChangeEvent, FormEvent } from 'react'
import { useAction } from '~/foundation/async/use-action'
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

interface CameraFormProps {
  onCancel(): void
  /** Answers whether the camera was stored. */
  onSave(input: CameraInput): Promise<boolean>
}

export function CameraForm({ onCancel, onSave }: CameraFormProps) {
  const [typed, setTyped, endTyped] = useDraft('cctv-analysis-camera', empty)
  const [password, setPassword, endPassword] = useDraftInMemory('cctv-analysis-camera-password', '')
  const input: CameraInput = { ...typed, password }
  const end = () => {
    endTyped()
    endPassword()
  }
  const save = useAction(async () => {
    if (await onSave(input)) end()
  })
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
        <Button
          variant="plain"
          onClick={() => {
            end()
            onCancel()
          }}
        >
          취소
        </Button>
        <Button type="submit">저장</Button>
      </div>
    </form>
  )
}
