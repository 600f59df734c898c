/*
 * Draws the dots for a task's status and priority, each by looking up its tone and emphasis in a
 * table. The tables are records over the whole union types, so a new status or priority does not
 * compile until it has a look here.
 */
import type { ComponentProps } from 'react'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import type { TaskPriority, TaskStatus } from '~/platform/bridge/tool-records/tasks'

type Look = ComponentProps<typeof StatusDot>

const statusLooks: Record<TaskStatus, Look> = {
  todo: { tone: 'slate' },
  in_progress: { tone: 'indigo', emphasis: 'pulsing' },
  done: { tone: 'emerald' },
  cancelled: { tone: 'slate', emphasis: 'pale' },
}

const priorityLooks: Record<TaskPriority, Look> = {
  high: { tone: 'rose' },
  normal: { tone: 'indigo' },
  low: { tone: 'slate', emphasis: 'pale' },
}

export function TaskStatusDot({ status, label }: { status: TaskStatus; label?: string }) {
  return <StatusDot {...statusLooks[status]} label={label} />
}

export function TaskPriorityDot({ priority, label }: { priority: TaskPriority; label?: string }) {
  return <StatusDot {...priorityLooks[priority]} label={label} />
}
