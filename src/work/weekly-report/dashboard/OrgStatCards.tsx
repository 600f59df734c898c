/*
 * Presents the organisation's figures as four cards: submissions, average work items, issues and
 * members still missing. The numbers arrive finished in stats; here they are only rounded,
 * coloured and shortened.
 */
import { ArrowDown, ArrowUp, CircleCheck, ListChecks, TriangleAlert, UserX } from 'lucide-react'
import { KpiCard } from '~/foundation/dashboard/KpiCard'
import type { KpiTone } from '~/foundation/dashboard/tones'
import { classes } from '~/foundation/kit/classes'
import type { OrgStats } from './matrix'

/**
 * The card has room for few names; the full number still stands as its value.
 */
const namedPending = 3

const percent = (fraction: number) => `${Math.round(fraction * 100)}%`

/**
 * Judges the unrounded rate, so 0.796 reads as 80% on the card but is still amber.
 */
function rateTone(rate: number): KpiTone {
  if (rate >= 0.8) return 'emerald'
  return rate >= 0.5 ? 'amber' : 'rose'
}

/**
 * An undefined weekOverWeekDelta means there is nothing to compare with, and no trend is drawn. A
 * delta of 0 is a real result and does get one, hence the comparison with undefined.
 */
export function OrgStatCards({ stats, period, nameOf }: { stats: OrgStats; period: string; nameOf(tag: string): string }) {
  const { totalMembers, submittedThisWeek, submissionRate, avgDone, totalIssues, pendingMembers, weekOverWeekDelta } = stats
  // Five pending members give three names followed by the "and others" suffix. With none the
  // string is empty, which makes the card fall back to its all-submitted text.
  const pendingNames = pendingMembers.slice(0, namedPending).map(nameOf).join(', ') + (pendingMembers.length > namedPending ? ' 외' : '')
  return (
    <div className="grid @3xl:grid-cols-4 grid-cols-2 gap-3">
      <KpiCard
        icon={<CircleCheck size={18} />}
        label="이번 주 제출"
        value={`${submittedThisWeek} / ${totalMembers}`}
        sub={`${percent(submissionRate)} · ${period}`}
        tone={rateTone(submissionRate)}
      />
      <KpiCard
        icon={<ListChecks size={18} />}
        label="평균 작업 항목"
        value={avgDone.toFixed(1)}
        trend={weekOverWeekDelta !== undefined && <Trend change={weekOverWeekDelta} />}
        sub="제출자 기준"
      />
      <KpiCard
        icon={<TriangleAlert size={18} />}
        label="이슈 총합"
        value={`${totalIssues}`}
        sub={totalIssues > 0 ? '검토 필요' : '없음'}
        tone={totalIssues > 3 ? 'amber' : 'brand'}
      />
      <KpiCard
        icon={<UserX size={18} />}
        label="미제출"
        value={`${pendingMembers.length}`}
        sub={pendingNames || '모두 제출 완료'}
        tone={pendingMembers.length === 0 ? 'emerald' : 'brand'}
      />
    </div>
  )
}

/**
 * The arrow carries the sign, so the number is shown without it: -0.25 gives a down arrow and 25%.
 * No change counts as up.
 */
function Trend({ change }: { change: number }) {
  const isUp = change >= 0
  const Arrow = isUp ? ArrowUp : ArrowDown
  return (
    <span className={classes('ml-2 inline-flex items-center font-semibold text-small', isUp ? 'text-emerald-700' : 'text-rose-700')}>
      <Arrow size={12} strokeWidth={2} role="img" aria-label={isUp ? '증가' : '감소'} />
      {percent(Math.abs(change))}
    </span>
  )
}
