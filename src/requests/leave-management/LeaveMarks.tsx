import type { ReactElement, ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { CountPill } from '~/foundation/kit/marks/CountPill'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag, tagTones } from '~/foundation/kit/marks/Tag'
import { leaveStatusLabels, leaveStatusTones, leaveTypeLabels, leaveTypeStyles } from './labels'
import type { LeaveRequest, LeaveStatus, LeaveType } from './records'

function TypeTag({ request: { type, type_label, special_label } }: { request: LeaveRequest }) {
  return (
    <Tag tone={leaveTypeStyles[type].tone} className="max-w-full">
      <span className="truncate">{special_label ? `${type_label} · ${special_label}` : type_label}</span>
    </Tag>
  )
}

export function StatusTag({ status }: { status: LeaveStatus }) {
  return <Tag colors={leaveStatusTones[status]}>{leaveStatusLabels[status]}</Tag>
}

/** A leave type to be chosen or switched: in its own colours while it is on. */
export function TypeToggle({ type, isOn, onClick }: { type: LeaveType; isOn: boolean; onClick(): void }) {
  const { tone } = leaveTypeStyles[type]
  return (
    <button
      type="button"
      aria-pressed={isOn}
      onClick={onClick}
      className={classes(
        'flex h-7 items-center gap-1.5 rounded-6 border px-2.5 font-medium text-small transition-colors narrow:h-9',
        isOn ? tagTones[tone] : 'border-line-strong text-muted hover:bg-hover',
      )}
    >
      <StatusDot tone={tone} emphasis={isOn ? undefined : 'pale'} />
      {leaveTypeLabels[type]}
    </button>
  )
}

interface SectionHeadingProps {
  title: string
  count?: number
  /** What is counted waits for the user. */
  isUrgent?: boolean
  /** At the right end. */
  children?: ReactNode
}

export function SectionHeading({ title, count = 0, isUrgent = false, children }: SectionHeadingProps) {
  return (
    <div className="flex min-h-8 items-center justify-between gap-2">
      <h3 className="flex items-center gap-2 font-semibold text-ink">
        {title}
        <CountPill count={count} tone={isUrgent ? 'mention' : 'neutral'} />
      </h3>
      {children}
    </div>
  )
}

interface RequestRowProps {
  request: LeaveRequest
  /** Bold, before the type. */
  title: string
  /** Behind the type. */
  mark?: ReactNode
  facts: string
  /** What has become of it: this stands where the buttons were, which leave their room. */
  outcome?: ReactElement | false
  /** Its buttons. */
  children: ReactNode
}

/** A request in a list in which something is done with it. */
export function RequestRow({ request, title, mark, facts, outcome, children }: RequestRowProps) {
  return (
    <li className="flex flex-wrap items-center justify-end gap-x-3 gap-y-1 border-well border-b py-2.5">
      <div className="min-w-0 flex-1 basis-40">
        <div className="flex flex-wrap items-center gap-x-2">
          <b className="font-semibold text-ink">{title}</b>
          <TypeTag request={request} />
          {mark}
        </div>
        <p className="text-small text-soft">{facts}</p>
        {request.reason && (
          <p title={request.reason} className="truncate text-muted text-small">
            “{request.reason}”
          </p>
        )}
      </div>
      <div className="grid items-center justify-items-end *:[grid-area:1/1]">
        <div className={classes('flex gap-1', outcome && 'invisible')}>{children}</div>
        {outcome}
      </div>
    </li>
  )
}
