import { type ChangeEvent, type FormEvent, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'

export interface CameraInput {
  name: string
  ip: string
  username: string
  password: string
}

const empty: CameraInput = { name: '', ip: '', username: '', password: '' }

interface CameraFormProps {
  onCancel(): void
  onSave(input: CameraInput): unknown
}

export function CameraForm({ onCancel, onSave }: CameraFormProps) {
  const [input, setInput] = useState(empty)
  const field = (name: keyof CameraInput, label: string) => ({
    'aria-label': label,
    placeholder: label,
    autoComplete: 'off',
    value: input[name],
    onChange: ({ target }: ChangeEvent<HTMLInputElement>) => setInput({ ...input, [name]: target.value }),
  })
  const submit = (event: FormEvent) => {
    event.preventDefault()
    void onSave(input)
  }
  return (
    <form aria-label="카메라 추가" onSubmit={submit} className="space-y-2 border-line border-b p-4">
      <TextField {...field('name', '이름 (선택)')} />
      <TextField {...field('ip', 'IP 주소 (예: 192.168.10.117)')} className="[&_input]:font-mono" />
      <TextField {...field('username', '사용자')} />
      <TextField {...field('password', '비밀번호')} type="password" autoComplete="new-password" />
      <div className="flex justify-end gap-2 pt-1">
        <Button variant="plain" onClick={onCancel}>
          취소
        </Button>
        <Button type="submit">저장</Button>
      </div>
    </form>
  )
}
