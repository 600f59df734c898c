/*
 * Lays out the company-wide figures of one period: key numbers first, then averages and grades,
 * then the people at either end. A single stats record is handed down in pieces, and nothing is
 * loaded, sorted or kept in state here. Grades get their colours from gradeStyle, so the chart and
 * its legend agree. PerformanceAnalytics mounts this only when the total is above zero, which the
 * shares in the grade distribution rely on.
 */
import { Award, Database, Gauge, TriangleAlert, UsersRound } from 'lucide-react'
import type { ReactNode } from 'react'
import { DonutChart } from '~/foundation/dashboard/charts/DonutChart'
import { LegendSquare } from '~/foundation/dashboard/charts/LegendSquare'
import { EmptyNote } from '~/foundation/dashboard/EmptyNote'
import { KpiCard } from '~/foundation/dashboard/KpiCard'
import { SectionCard } from '~/foundation/dashboard/SectionCard'
import { wholePercent } from '../metrics'
import type { PerformanceStats, RankedPerson } from '../records'
import { gradeStyle } from '../score-bands'
import { GradeBadge, PersonName } from '../snapshot/marks'
import { ScoreBar } from '../snapshot/ScoreBar'

export function CompanyStats({ stats }: { stats: PerformanceStats }) {
  // The average score is printed just as it comes, without rounding. Departments use their slug
  // both as label and as React key, so a slug must not occur twice in the list; the same goes for
  // the key of a dimension.
  return (
    <>
      <div className="grid @lg:grid-cols-3 grid-cols-2 gap-3">
        <KpiCard icon={<UsersRound size={18} />} label="분석 인원" value={`${stats.total}명`} tone="indigo" />
        <KpiCard icon={<Gauge size={18} />} label="평균 종합점수" value={String(stats.avgComposite)} tone="brand" />
        <KpiCard icon={<Database size={18} />} label="평균 데이터 충분도" value={wholePercent(stats.avgCompleteness)} tone="sky" />
      </div>
      <div className="grid @2xl:grid-cols-2 gap-3">
        <SectionCard title="등급 분포">
          <GradeDistribution stats={stats} />
        </SectionCard>
        <SectionCard title="차원별 전사 평균">
          <ul className="grid gap-2">
            {stats.byDimension.map(({ key, label, avg }) => (
              <ScoreBar key={key} label={label} score={avg} />
            ))}
          </ul>
        </SectionCard>
      </div>
      <SectionCard title="부서별 평균">
        {stats.byDepartment.length === 0 && <EmptyNote text="부서 데이터 없음" />}
        <ul className="grid gap-2">
          {stats.byDepartment.map(({ department_slug, avg, count }) => (
            <ScoreBar key={department_slug} label={department_slug} score={avg} count={`${count}명`} />
          ))}
        </ul>
      </SectionCard>
      <div className="grid @2xl:grid-cols-2 gap-3">
        <SectionCard title="상위 성과자" subtitle="Top 10">
          <RankedPeopleList people={stats.top} icon={<Award size={16} className="text-amber-600" />} />
        </SectionCard>
        <SectionCard title="관심 필요" subtitle="데이터 충분도 30%↑ 중 하위 10">
          <RankedPeopleList people={stats.bottom} icon={<TriangleAlert size={16} className="text-rose-600" />} />
        </SectionCard>
      </div>
    </>
  )
}

/**
 * Total must not be zero once there are grades, as it divides every count: 12 people of 48 make a
 * share of 0.25, which wholePercent turns into text.
 */
function GradeDistribution({ stats: { byGrade, total } }: { stats: PerformanceStats }) {
  if (byGrade.length === 0) return <EmptyNote text="데이터 없음" />
  // One list serves both the chart and the legend, so their order and colours can't drift apart.
  // The _id is the grade itself: 'A' gives '#059669', and a grade without a band of its own falls
  // back to the lowest colour, '#e11d48'.
  const grades = byGrade.map(({ _id, count }) => ({ grade: _id, value: count, color: gradeStyle(_id).color }))
  // The number in the middle is the total of the record, not the sum of the segments.
  return (
    <div className="flex flex-wrap items-center gap-x-6 gap-y-3">
      <DonutChart segments={grades} centerTop={String(total)} centerBottom="명" />
      <ul className="grid gap-1.5 text-muted text-small">
        {grades.map(({ grade, value, color }) => (
          <li key={grade} className="flex items-center gap-2">
            <LegendSquare color={color} />
            <GradeBadge grade={grade} />
            {value}명 · {wholePercent(value / total)}
          </li>
        ))}
      </ul>
    </div>
  )
}

/** The icon marks the first line. */
function RankedPeopleList({ people, icon }: { people: readonly RankedPerson[]; icon: ReactNode }) {
  if (people.length === 0) return <EmptyNote text="데이터 없음" />
  // The rank is simply the position in the list, so the order must already be right when it gets
  // here. Lines after the first keep an empty slot as wide as the icon, which keeps the names
  // aligned. Scores are rounded for display only: 86.5 reads 87.
  return (
    <ol>
      {people.map((person, place) => (
        <li key={person.id} className="flex h-7.5 items-center gap-2">
          <span className="w-4 shrink-0 text-right text-muted text-small">{place + 1}</span>
          <span className="w-4 shrink-0">{place === 0 && icon}</span>
          <PersonName person={person} />
          <GradeBadge grade={person.grade} />
          <span className="w-7 shrink-0 text-right font-semibold text-ink">{Math.round(person.composite)}</span>
        </li>
      ))}
    </ol>
  )
}
