import { CircleDollarSign, Hourglass, Package, Timer } from 'lucide-react'
import { BarList } from '~/foundation/dashboard/charts/BarList'
import { DonutWithLegend } from '~/foundation/dashboard/charts/DonutWithLegend'
import { StackedBar } from '~/foundation/dashboard/charts/StackedBar'
import { DashboardErrorState } from '~/foundation/dashboard/DashboardErrorState'
import { EmptyNote } from '~/foundation/dashboard/EmptyNote'
import { formatKrw, formatKrwCompact } from '~/foundation/dashboard/formats'
import { KpiCard } from '~/foundation/dashboard/KpiCard'
import { Pill } from '~/foundation/dashboard/Pill'
import { contractBadgeClass, pipelineStages, stageBadgeClass, statusBadgeClass } from '~/foundation/dashboard/project-status'
import { SectionCard } from '~/foundation/dashboard/SectionCard'
import { StatTile } from '~/foundation/dashboard/StatTile'
import { chartColors } from '~/foundation/dashboard/tones'
import { I18nProvider } from '~/foundation/i18n/provider'
import { LabelValueRow } from '~/foundation/kit/lists/LabelValueRow'
import { Row, Section, Specimen } from '../Specimen'

const teams = [
  { name: '디자인', amount: 12_840_000, count: 14 },
  { name: '현장운영', amount: 10_020_000, count: 21 },
  { name: '개발', amount: 6_680_000, count: 17 },
  { name: '영업', amount: 3_080_000, count: 8 },
  { name: '총무', amount: 1_420_000, count: 6 },
]
const states = [
  { label: '집행 완료', count: 41, amount: 23_100_000, color: chartColors.emerald },
  { label: '승인', count: 12, amount: 6_840_000, color: chartColors.sky },
  { label: '승인 대기', count: 9, amount: 3_420_000, color: chartColors.amber },
  { label: '반려', count: 4, amount: 680_000, color: chartColors.rose },
]
const requested = 34_041_200
const nothing = () => {}

export function DashboardSection() {
  return (
    <Section id="dashboard" title="Dashboards">
      <Specimen name="KpiCard" from="dashboard/KpiCard" note="Key figures, in a row of their own above the charts." wide>
        <div className="grid grid-cols-2 gap-3 narrow:grid-cols-1 xl:grid-cols-4">
          <KpiCard icon={<Package size={18} />} label="이번 달 요청" value="66건" sub="지난달보다 8건 많음" />
          <KpiCard
            icon={<CircleDollarSign size={18} />}
            tone="emerald"
            label="요청 금액"
            value={formatKrwCompact(requested)}
            sub={formatKrw(requested)}
          />
          <KpiCard icon={<Hourglass size={18} />} tone="amber" label="승인 대기" value="9건" sub="3건은 내 차례" />
          <KpiCard icon={<Timer size={18} />} tone="sky" label="평균 처리" value="1.8일" sub="목표 2일" />
        </div>
      </Specimen>
      <Specimen name="BarList" from="dashboard/BarList" note="In a SectionCard, as every chart. Amounts are written by dashboard/formats.">
        <SectionCard title="부서별 요청" subtitle="금액 순">
          <BarList items={teams} formatCount={(count) => `${count}건`} />
        </SectionCard>
      </Specimen>
      <Specimen name="DonutWithLegend" from="dashboard/DonutWithLegend" note="Shares by count. DonutChart is the ring alone.">
        <SectionCard title="상태별 분포" subtitle="3월">
          <DonutWithLegend items={states} centerBottom="건" />
        </SectionCard>
      </Specimen>
      <Specimen
        name="StackedBar"
        from="dashboard/StackedBar"
        note="Shares of one whole. Without data an EmptyNote stands in a chart's place."
      >
        <div className="grid gap-3">
          <SectionCard title="진행 단계">
            <StackedBar parts={states.map(({ label, count, color }) => ({ label, value: count, color }))} total={80} />
          </SectionCard>
          <SectionCard title="다음 분기">
            <EmptyNote text="데이터 없음" />
          </SectionCard>
        </div>
      </Specimen>
      <Specimen name="StatTile" from="dashboard/StatTile" note="Smaller figures, facts of one thing, and the colours of stages and states.">
        <div className="mb-3 grid grid-cols-3 gap-2">
          <StatTile label="제안 건수" value="18" />
          <StatTile label="예상 수주금액" value={formatKrwCompact(1_250_000_000)} />
          <StatTile label="수주 전환율" value="42%" />
        </div>
        <dl className="mb-3">
          <LabelValueRow label="금액">{formatKrw(3_480_000)}</LabelValueRow>
          <LabelValueRow label="사유">입구 양쪽 안내 화면. 직사광 아래에서도 읽히는 고휘도 제품이 필요합니다.</LabelValueRow>
        </dl>
        <Row>
          {pipelineStages.map((stage) => (
            <Pill key={stage} tone={stageBadgeClass(stage)}>
              {stage}
            </Pill>
          ))}
          <Pill tone={statusBadgeClass('진행중')}>진행중</Pill>
          <Pill tone={contractBadgeClass('직계약')}>직계약</Pill>
        </Row>
      </Specimen>
      <Specimen
        name="DashboardErrorState"
        from="dashboard/DashboardErrorState"
        note="In place of a dashboard that could not be loaded."
        wide
      >
        <I18nProvider>
          <DashboardErrorState error="connect ECONNREFUSED 10.0.4.12:443" onRetry={nothing} />
        </I18nProvider>
      </Specimen>
    </Section>
  )
}
