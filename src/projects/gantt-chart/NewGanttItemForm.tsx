/*
 * A dialog that creates a Gantt item from a title, optional dates and a milestone flag. What is
 * typed lives in a draft under a fixed key. Cancelling and a successful creation both leave
 * through `close`, which ends the draft before it tells the parent.
 */
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import type { PluginContext } from '~/foundation/plugins/context'
import { createGanttNode } from './service'
import { useNotifiedAction } from './use-notified-action'

const blank = { title: '', start: '', end: '', milestone: false }

export function NewGanttItemForm({ ctx, onClose, onCreated }: { ctx: PluginContext; onClose(): void; onCreated(): void }) {
  const [item, setItem, endDraft] = useDraft('gantt-new-item', blank)
  const { title, start, end, milestone } = item
  // Merges into the current draft rather than the rendered one, so two changes in quick succession
  // both survive.
  const change = (typed: Partial<typeof item>) => setItem((current) => ({ ...current, ...typed }))
  const hasTitle = title.trim() !== ''

  const add = useNotifiedAction(ctx, async () => {
    // The check on the fields has to come before the request, while it can still hold the item
    // back. If the request fails, the steps after it are skipped: no success message, no reload,
    // and the dialog stays open with its draft.
    requireReadFields()
    // An untouched date is an empty string here and goes to the server as null.
    await createGanttNode({ title: title.trim(), start: start || null, end: end || null, milestone })
    ctx.notify('항목을 추가했습니다', 'success')
    onCreated()
    close()
  })
  function close() {
    endDraft()
    onClose()
  }

  return (
    <Modal
      open
      title="새 간트 항목"
      size={360}
      busy={add.isBusy}
      onClose={close}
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
          onChange={(event) => change({ title: event.target.value })}
          onKeyDown={(event) => {
            // The button's `disabled` does not cover the keyboard, so Enter tests for a title
            // itself.
            if (isEnter(event) && hasTitle) void add.run()
          }}
        />
        <div className="grid grid-cols-2 gap-2">
          <DateField label="시작" value={start} onChange={(day) => change({ start: day })} />
          <DateField label="종료" value={end} onChange={(day) => change({ end: day })} />
        </div>
        <Checkbox label="마일스톤" checked={milestone} onChange={(isMilestone) => change({ milestone: isMilestone })} />
      </div>
    </Modal>
  )
}
