import { formatTimeHHmm } from '~/foundation/format/time'
import type { SlashTask } from './task-command'

/** The line that tells a conversation about a new task: "[요청] @kim → 보고서 검토 · 마감 7/17 18:00 · 우선순위 높음". */
export function formatTaskSummaryLine({ command, title, assignee_tag, due_at, priority }: SlashTask): string {
  const kind = command === 'request' ? '요청' : '할일'
  const parts = [`[${kind}] ${assignee_tag ? `@${assignee_tag}` : '본인'} → ${title}`]
  if (due_at) parts.push(`마감 ${formatDue(due_at)}`)
  if (priority === 'high') parts.push('우선순위 높음')
  if (priority === 'low') parts.push('우선순위 낮음')
  return parts.join(' · ')
}

/** "7/17 18:00" */
function formatDue(dueAt: string): string {
  const due = new Date(dueAt)
  return `${due.getMonth() + 1}/${due.getDate()} ${formatTimeHHmm(due.getTime())}`
}
