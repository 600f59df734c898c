/*
 * Shows a month's snapshots as a table, one row for each member, and opens a member's drawer from
 * a row. useMonth holds the month and the loaded members; the opened row is state of its own
 * beside them. HR and managers use the same screen and the same request, and only the title
 * differs here.
 */
import { useState } from 'react'
import type { Column } from '~/foundation/kit/table/columns'
import { Table } from '~/foundation/kit/table/Table'
import { wholePercent } from '../metrics'
import type { Notify } from '../notify'
import { currentPeriod } from '../periods'
import type { PerformanceIdentity, PerformanceSnapshot } from '../records'
import { performanceApi } from '../service'
import { GradeBadge, PersonName, TrendDelta } from '../snapshot/marks'
import { PerformanceEmpty, PerformanceFailure, PerformanceLoading, ScreenHeading } from './frame'
import { MemberDrawer } from './MemberDrawer'
import { MonthStepper } from './MonthStepper'
import { useMonth } from './use-month'

/**
 * A missing rank becomes a dash. The composite is rounded for display, while the grade is taken as
 * recorded and not worked out from the rounded number.
 */
const columns: Column<PerformanceSnapshot>[] = [
  { key: 'rank', label: '순위', width: 48, cell: ({ rank }) => rank ?? '–' },
  { key: 'name', label: '이름', kind: 'title', cell: (member) => <PersonName person={member} /> },
  { key: 'composite', label: '종합', kind: 'number', width: 90, cell: ({ composite }) => Math.round(composite) },
  { key: 'grade', label: '등급', kind: 'status', width: 70, cell: ({ grade }) => <GradeBadge grade={grade} /> },
  { key: 'trend', label: '추세', kind: 'number', width: 68, cell: ({ trend_delta }) => <TrendDelta delta={trend_delta} /> },
  { key: 'completeness', label: '충분도', kind: 'number', width: 70, cell: ({ data_completeness }) => wholePercent(data_completeness) },
]

const loadTeam = async (period: string) => ({ period, members: await performanceApi.team(period) })

export function TeamPerformance({ identity, notify }: { identity: PerformanceIdentity; notify: Notify }) {
  const { period, stepTo, shown, isLoading, failure, reload } = useMonth(currentPeriod, loadTeam, notify)
  // Holds the whole row and not just its id, so the drawer keeps its member even when the table is
  // loading or shows other rows.
  const [opened, setOpened] = useState<PerformanceSnapshot>()
  // Empty as well before the first answer and after a failure, which is why both are checked
  // before the note that there is no data.
  const members = shown?.members ?? []
  const title = identity.is_hr ? '전사 성과' : '팀 성과'
  // The drawer is keyed by the row's id, so another row mounts a fresh one, and the reviews and
  // running actions of the member before don't carry over.
  return (
    <>
      <ScreenHeading title={title} count={`${members.length}명`}>
        <MonthStepper period={period} onChange={stepTo} />
      </ScreenHeading>
      {isLoading ? (
        <PerformanceLoading />
      ) : failure !== undefined ? (
        <PerformanceFailure error={failure} onRetry={reload} />
      ) : members.length === 0 ? (
        <PerformanceEmpty
          title="구성원 성과 데이터가 없습니다"
          hint="이 기간의 스냅샷이 아직 없습니다. HR이 성과를 계산하거나, 스케줄러가 주기적으로 자동 계산합니다."
        />
      ) : (
        <Table label={title} columns={columns} rows={members} rowKey={({ id }) => id} selectedKey={opened?.id} onOpen={setOpened} />
      )}
      {opened && (
        <MemberDrawer
          key={opened.id}
          member={opened}
          period={period}
          identity={identity}
          notify={notify}
          onClose={() => setOpened(undefined)}
        />
      )}
    </>
  )
}
