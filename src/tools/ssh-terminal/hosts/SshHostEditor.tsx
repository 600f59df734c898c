import type { FormEvent, ReactNode } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'
import { portOf } from './addresses'
import type { SshHostChange, SshHostRecord } from './host-table'

interface SshHostEditorProps {
  host: SshHostRecord
  /** What stands behind the name, with the pencil that ends the editing. */
  tools(onEdit: () => void): ReactNode
  onSave(change: SshHostChange): Promise<unknown>
  onClose(): void
}

export function SshHostEditor({ host: { id, name, host, port, user }, tools, onSave, onClose }: SshHostEditorProps) {
  const draft = useRecordDraft(`ssh-host:${id}`, { name, host, port, user })
  const { fields: form, change } = draft
  const close = () => {
    draft.end()
    onClose()
  }
  const save = useAction(
    async () => {
      await onSave(draft.changes)
      close()
    },
    { errorText: '저장 실패: ' },
  )
  const submit = (event: FormEvent) => {
    event.preventDefault()
    void save.run()
  }
  return (
    <form aria-label="호스트 편집" onSubmit={submit} className="flex max-w-160 flex-col gap-4 p-5">
      <DraftNotice draft={draft} />
      <header className="flex items-center gap-3">
        <TextField
          autoFocus
          aria-label="표시 이름"
          className="flex-1"
          value={form.name}
          onChange={({ target }) => change({ name: target.value })}
        />
        {tools(close)}
      </header>
      <div className="flex gap-3">
        <TextField label="호스트" className="flex-1" value={form.host} onChange={({ target }) => change({ host: target.value })} />
        <TextField
          label="포트"
          className="w-24"
          inputMode="numeric"
          value={form.port}
          onChange={({ target }) => change({ port: portOf(target.value) })}
        />
      </div>
      <TextField label="사용자" value={form.user} onChange={({ target }) => change({ user: target.value })} />
      <div className="flex justify-end gap-2">
        <Button onClick={close}>취소</Button>
        <Button type="submit" variant="primary" busy={save.isBusy}>
          저장
        </Button>
      </div>
    </form>
  )
}
