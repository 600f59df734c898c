/*
 * Sums up a leave form while it is being filled in: the working days, how they are split, the
 * balance they draw on and a message if there is one. The figures come ready from the check and
 * the summary; the helpers only turn them into lines of text.
 */
import { CircleCheck, TriangleAlert } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { formatDays, leaveTypeLabels } from '../labels'
import type { LeaveSummary } from '../records'
import type { VacationSplit } from '../rules'
import type { LeaveCheck, LeaveForm } from './leave-form'

/**
 * With company_days 3 and personal_days 2 both parts are named; with personal_days 0 the line ends
 * after the company's share.
 */
function splitLine({ company_days, personal_days, personal_source }: VacationSplit): string {
  const personal = personal_days > 0 ? ` + ${leaveTypeLabels[personal_source]} ${formatDays(personal_days)}일` : ''
  return `배분: 회사 유급 ${formatDays(company_days)}일${personal}`
}

function balanceLine({ type, personalSource }: LeaveForm, summary: LeaveSummary | undefined): string {
  if (type === 'special') return ''
  // A typed date of another year is read by the press on "제출": while its balance loads the line keeps its room, too.
  if (!summary) return '\u00a0'
  // A vacation may draw on a personal balance as well, so its chosen source is looked up.
  // Otherwise the type itself is the key, which works because special has returned above.
  const source = type === 'vacation' ? personalSource : type
  const personal = `${leaveTypeLabels[source]} 잔여 ${formatDays(summary[source].remaining)}일`
  return type === 'vacation' ? `유급휴가 잔여 ${formatDays(summary.company_vacation.remaining)}일 · ${personal}` : personal
}

interface LeaveCheckSummaryProps {
  form: LeaveForm
  check: LeaveCheck
  summary: LeaveSummary | undefined
}

/** What the period costs, and whether the balances cover it. */
export function LeaveCheckSummary({ form, check: { days, split, message }, summary }: LeaveCheckSummaryProps) {
  // The message alone decides between warning and approval, for icon and colours alike.
  const Icon = message ? TriangleAlert : CircleCheck
  return (
    <div
      role="status"
      className={classes('flex gap-2 rounded-8 px-3 py-2.5', message ? 'bg-amber-50 text-amber-800' : 'bg-emerald-50 text-emerald-700')}
    >
      <Icon size={16} className="mt-0.5 shrink-0" />
      <div className="text-small">
        <p className="font-semibold text-base">{days > 0 ? `근무일 ${formatDays(days)}일` : '기간 미선택'}</p>
        {split && <p className="text-soft">{splitLine(split)}</p>}
        <p className="text-soft">{balanceLine(form, summary)}</p>
        {message && <p>{message}</p>}
      </div>
    </div>
  )
}
