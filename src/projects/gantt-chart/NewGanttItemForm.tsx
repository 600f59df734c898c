import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { requireReadDates } from '~/foundation/kit/date-fields/unread-dates'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import type { PluginContext } from '~/foundation/plugins/context'
import { createGanttNode } from './client'
import { useNotifiedAction } from './use-notified-action'

export function NewGanttItemForm({ ctx, onClose, onCreated }: { ctx: PluginContext; onClose(): void; onCreated(): void }) {
  const [title, setTitle] = useState('')
  const [start, setStart] = useState('')
  const [end, setEnd] = useState('')
  const [milestone, setMilestone] = useState(false)
  const hasTitle = title.trim() !== ''

  const add = useNotifiedAction(ctx, async () => {
    requireReadDates()
    await createGanttNode({ title: title.trim(), start: start || null, end: end || null, milestone })
    ctx.notify('항목을 추가했습니다', 'success')
    onCreated()
    onClose()
  })

  return (
    <Modal
      open
      title="새 간트 항목"
      size={360}
      busy={add.isBusy}
      onClose={onClose}
      footer={
        <Button variant="primary" busy={add.isBusy} disabled={!hasTitle} onClick={() => void add.run()}>
          추가
        </Button>
      }
    >
      <div className="flex flex-col gap-3">
        <TextField
          autoFocus
          aria-label="제목"
          placeholder="제목"
          value={title}
          onChange={(event) => setTitle(event.target.value)}
          onKeyDown={(event) => {
            if (isEnter(event) && hasTitle) void add.run()
          }}
        />
        <div className="grid grid-cols-2 gap-2">
          <DateField label="시작" value={start} onChange={setStart} />
          <DateField label="종료" value={end} onChange={setEnd} />
        </div>
        <Checkbox label="마일스톤" checked={milestone} onChange={setMilestone} />
      </div>
    </Modal>
  )
}
