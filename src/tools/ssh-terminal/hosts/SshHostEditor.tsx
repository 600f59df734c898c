import { type FormEvent, type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'
import { portOf } from './addresses'
import type { SshHostChange, SshHostRecord } from './host-table'

interface SshHostEditorProps {
  host: SshHostRecord
  /** Stand behind the name. */
  tools: ReactNode
  onSave(change: SshHostChange): Promise<unknown>
  onClose(): void
}

export function SshHostEditor({ host: saved, tools, onSave, onClose }: SshHostEditorProps) {
  const [name, setName] = useState(saved.name)
  const [host, setHost] = useState(saved.host)
  const [user, setUser] = useState(saved.user)
  const [port, setPort] = useState(saved.port)
  const save = useAction(
    async () => {
      await onSave({ name, host, port, user })
      onClose()
    },
    { errorText: '저장 실패: ' },
  )
  const submit = (event: FormEvent) => {
    event.preventDefault()
    void save.run()
  }
  return (
    <form aria-label="호스트 편집" onSubmit={submit} className="flex max-w-160 flex-col gap-4 p-5">
      <header className="flex items-center gap-3">
        <TextField autoFocus aria-label="표시 이름" className="flex-1" value={name} onChange={({ target }) => setName(target.value)} />
        {tools}
      </header>
      <div className="flex gap-3">
        <TextField label="호스트" className="flex-1" value={host} onChange={({ target }) => setHost(target.value)} />
        <TextField
          label="포트"
          className="w-24"
          inputMode="numeric"
          value={port}
          onChange={({ target }) => setPort(portOf(target.value))}
        />
      </div>
      <TextField label="사용자" value={user} onChange={({ target }) => setUser(target.value)} />
      <div className="flex justify-end gap-2">
        <Button onClick={onClose}>취소</Button>
        <Button type="submit" variant="primary" busy={save.isBusy}>
          저장
        </Button>
      </div>
    </form>
  )
}
