/*
 * Collects the fields of a new task in a modal and creates it. The form is a draft held by
 * useDraft, and each field merges its own part into it through change. Both pickers also note text
 * that was typed but not picked, and create refuses to go on while such text remains. After the
 * checks the order is fixed: create the task, end the draft, tell the owner, close. A failure at
 * the request leaves the draft and the dialog as they are.
 */
import { Clock } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { DateTimeField } from '~/foundation/kit/date-fields/DateTimeField'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { ChannelPicker } from '~/foundation/pickers/ChannelPicker'
import type { PickableChannel } from '~/foundation/pickers/channel-offer'
import { createSearches, unpickedWarning } from '~/foundation/pickers/unpicked'
import { toast } from '~/foundation/toast/toast'
import { oneOf } from '~/platform/bridge/json-fields'
import { taskPriorities } from '~/platform/bridge/tool-records/tasks'
import { TaskPriorityDot } from '../Dots'
import { longestDescription, longestTitle, priorityLabels } from '../labels'
import { AssigneePicker, assigneeLabel } from './AssigneePicker'
import { emptyTaskForm, newTaskOf, type TaskForm } from './task-form'

interface TaskCreateDialogProps {
  me: string
  channels: readonly PickableChannel[]
  onCreated(): unknown
  onClose(): void
}

export function TaskCreateDialog({ me, channels, onCreated, onClose }: TaskCreateDialogProps) {
  const [form, setForm, endForm, notice] = useDraft('new-task', emptyTaskForm)
  // Merges into the current form, not the one this render saw, so two changes in quick succession
  // both survive.
  const change = (patch: Partial<TaskForm>) => setForm((current) => ({ ...current, ...patch }))
  // Kept in state so that all renders share one object; a new one per render would forget the
  // texts noted before.
  const [searches] = useState(createSearches)
  const hasTitle = form.title.trim() !== ''
  const { run: create, isBusy } = useAction(
    async () => {
      // Comes before the other checks and the request; if it throws, no task is created and the
      // dialog stays open.
      requireReadFields()
      // The create button is disabled without a title, but Enter in the title field calls create
      // directly and needs this check.
      if (!hasTitle) return toast('제목을 입력해 주세요.', 'warn')
      // Someone may type a colleague's name and never pick a row. The form would then still hold
      // the earlier assignee, or none, and the task would go to the wrong person.
      const warning = unpickedWarning(searches.unpicked())
      if (warning) return toast(warning, 'warn')
      await api.tasks.create(newTaskOf(form))
      // Must follow the awaited request, since ending the draft earlier would lose the text when
      // the creation fails.
      endForm(form)
      onCreated()
      onClose()
    },
    { errorText: '생성 실패: ' },
  )

  // Closing the modal itself calls only onClose and does not end the draft, unlike the cancel
  // button. The priorities are reversed on a copy, because the array is shared with the other
  // pickers. A select value that is not a known priority falls back to 'normal'. The channels are
  // handed on with their kind blanked.
  return (
    <Modal
      open
      size={460}
      title="새 할일 / 요청"
      busy={isBusy}
      onClose={onClose}
      footer={
        <>
          <Button
            disabled={isBusy}
            onClick={() => {
              // Cancelling drops what was written, so the draft has to end before the dialog goes.
              endForm()
              onClose()
            }}
          >
            취소
          </Button>
          <Button variant="primary" busy={isBusy} disabled={!hasTitle} onClick={() => void create()}>
            생성
          </Button>
        </>
      }
    >
      <DraftNotice draft={notice} className="mb-3" />
      <div className="grid grid-cols-2 gap-3 narrow:grid-cols-1">
        <TextField
          autoFocus
          label="제목"
          placeholder="예: 보고서 검토"
          maxLength={longestTitle}
          className="col-span-full"
          value={form.title}
          onChange={(event) => change({ title: event.target.value })}
          onKeyDown={(event) => isEnter(event) && void create()}
        />
        <TextArea
          label="설명 (선택)"
          placeholder="상세 내용 / 컨텍스트"
          maxLength={longestDescription}
          className="col-span-full"
          value={form.description}
          onChange={(event) => change({ description: event.target.value })}
        />
        <FieldGroup label="담당자">
          <AssigneePicker
            me={me}
            assignee={form.assignee}
            onChange={(assignee) => change({ assignee })}
            onType={(text) => searches.note('assignee', text)}
          />
        </FieldGroup>
        <SelectField
          label="우선순위"
          value={form.priority}
          onChange={(event) => change({ priority: oneOf(taskPriorities)(event.target.value) ?? 'normal' })}
        >
          {optionsOf(taskPriorities.toReversed().map((priority) => [priority, priorityLabels[priority]]))}
        </SelectField>
        <FieldGroup
          label={
            <>
              <Clock size={12} className="inline align-[-1px]" /> 마감 (선택)
            </>
          }
        >
          <DateTimeField aria-label="마감 (선택)" value={form.due} onChange={(due) => change({ due })} />
        </FieldGroup>
        <FieldGroup label="채널 (선택)">
          <ChannelPicker
            channels={channels.map((channel) => ({ ...channel, kind: undefined }))}
            placeholder="(연결 안 함)"
            showClear
            clearLabel="(연결 안 함)"
            value={form.channel}
            onChange={(channel) => change({ channel })}
            onType={(text) => searches.note('channel', text)}
          />
        </FieldGroup>
        <p className="col-span-full flex items-center gap-2 text-muted text-small">
          <TaskPriorityDot priority={form.priority} />
          우선순위 {priorityLabels[form.priority]} · 담당 {assigneeLabel(form.assignee, me)}
        </p>
      </div>
    </Modal>
  )
}
