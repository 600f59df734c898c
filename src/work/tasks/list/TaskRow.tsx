/*
 * Renders one task as a two-line row: status at the start, title with its unread mark, then the
 * other person and the due time, and priority at the end. The row keeps no state and leaves the
 * choice of what is selected or unread to its parent. `me` decides which person is named, and the
 * due chip takes both its words and its colours from `formatDueLabel`.
 */
import { Clock, User } from 'lucide-react'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { shortUserTag } from '~/foundation/people/user-tag'
import type { TaskRecord } from '~/platform/bridge/tool-records/tasks'
import { TaskPriorityDot, TaskStatusDot } from '../Dots'
import { type DueTone, formatDueLabel, isActive, statusLabels } from '../labels'

interface TaskRowProps {
  task: TaskRecord
  me: string
  isSelected: boolean
  isUnread: boolean
  onClick(): void
}

export function TaskRow({ task, me, isSelected, isUnread, onClick }: TaskRowProps) {
  // A memo has the user on both sides, so there is no other party to name.
  const isMemo = task.assignee_tag === me && task.requester_tag === me
  // Both meta elements are conditional and may leave a falsy entry in the array, for a memo or a
  // task without a due time.
  return (
    <ListRow
      twoLines
      active={isSelected}
      aria-current={isSelected || undefined}
      onClick={onClick}
      startElement={<TaskStatusDot status={task.status} label={statusLabels[task.status]} />}
      title={<Title task={task} isSelected={isSelected} isUnread={isUnread} />}
      metaElements={[!isMemo && <OtherParty key="person" task={task} me={me} />, task.due_at && <DueChip key="due" task={task} />]}
      endElement={<TaskPriorityDot priority={task.priority} label={`우선순위 ${task.priority}`} />}
    />
  )
}

function Title({ task, isSelected, isUnread }: Pick<TaskRowProps, 'task' | 'isSelected' | 'isUnread'>) {
  // Unread wins over selected. A read title in a selected row gets no colour of its own here,
  // while a finished or cancelled task doesn't use this look at all and is muted.
  const activeLook = isUnread ? 'font-bold text-ink' : classes('font-medium', !isSelected && 'text-body')
  return (
    <span className="flex items-center gap-1.5">
      <span
        className={classes('truncate', isActive(task.status) ? activeLook : 'text-muted', task.status === 'cancelled' && 'line-through')}
      >
        {task.title}
      </span>
      {isUnread && <StatusDot tone="indigo" emphasis="pulsing" label="새로운 업데이트 있음" />}
    </span>
  )
}

/**
 * Names whoever isn't the user: the requester when the task is assigned to the user, otherwise the
 * assignee. The row shows a shortened tag and the tooltip the full one.
 */
function OtherParty({ task, me }: { task: TaskRecord; me: string }) {
  if (task.assignee_tag === me) {
    return (
      <span {...tooltip(`나에게 요청 from ${task.requester_tag}`)} className="text-amber-800">
        from {shortUserTag(task.requester_tag)}
      </span>
    )
  }
  return (
    <span {...tooltip(task.assignee_tag)} className="flex items-center gap-1">
      <User size={12} />
      {shortUserTag(task.assignee_tag)}
    </span>
  )
}

/**
 * Typed over `DueTone`, so a new tone doesn't compile until it has a look here.
 */
const dueLooks: Record<DueTone, string> = {
  none: '',
  overdue: 'bg-rose-50 px-1 font-semibold text-rose-700',
  today: 'bg-amber-50 px-1 font-semibold text-amber-700',
  soon: 'text-accent-ink',
  later: 'text-avatar-ink',
}

function DueChip({ task }: { task: TaskRecord }) {
  // Passed as a function because the label depends on the present time: a task due at 15:00 reads
  // as today's before that and as overdue after it. The look below is worked out in the same way,
  // so that words and colours agree.
  const text = useTimeText(() => formatDueLabel(task).text)
  const look = useTimeText(() => dueLooks[formatDueLabel(task).tone])
  return (
    <span className={classes('flex items-center gap-1 rounded-4', look)}>
      <Clock size={12} />
      {text}
    </span>
  )
}
