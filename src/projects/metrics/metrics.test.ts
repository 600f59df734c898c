/*
 * Checks the written calculations, the cascade of input windows and the time format, each through
 * its public function and with exact expected texts.
 */
import { expect, it } from 'vitest'
import { mustRead } from '~/platform/bridge/json-fields'
import { type ProjectMetric, readProjectMetrics } from '~/platform/bridge/tool-records/projects'
import type { MetricInput } from './catalogue'
import { analysisTime } from './drawer/analysis-time'
import { type InputWindow, withInputWindow } from './input-windows'
import { metricBasisText } from './metric-lines'

/**
 * Leaves out deposited on purpose of the collectionRate case below, which expects the sentence for
 * no deposits.
 */
const { totals } = mustRead(readProjectMetrics, {
  totals: { sales: 12e8, profit: 2e8, backlog: 6e8, receivable: 5e7, unpaid: 8e7, projects: 60, cancelled: 4 },
})

it.each<[string, number | undefined, ProjectMetric['extra'], string]>([
  ['grossMargin', 1 / 6, undefined, '₩2억 ÷ ₩12억 = 16.7%'],
  ['backlog', 6e8, { coverageMonths: 6.25 }, '남은 계약분 합계 = ₩6억 · 커버리지 ₩6억 ÷ (₩12억 ÷ 12) ≈ 6.3개월'],
  ['dso', undefined, undefined, '₩5,000만 ÷ ₩12억 × 365 = —'],
  ['collectionRate', 0.9, undefined, '입금액 데이터가 없어 산출하지 않음'],
  ['netWorkingCapital', -3e7, undefined, '₩5,000만 − ₩8,000만 = -₩3,000만'],
  ['customerConcentration', 0.25, { topClient: '온담', topShare: 0.456 }, 'Σ(발주처별 점유율²) = 0.250 · 최대 온담 45.6%'],
  ['cancellationRate', 0, { count: 0 }, '0건(취소) ÷ 60건(전체) = 0%'],
  ['overdueProjects', undefined, undefined, '완료예정일 경과 + 진행 중 = 0건'],
  ['constructor', 1, undefined, ''],
])('writes the calculation of %s', (key, value, extra, line) => {
  // group, format and status only complete the record; the function does not read them.
  expect(metricBasisText({ key, value, extra, group: '', format: '', status: 'neutral' }, totals)).toBe(line)
})

// Eight inputs with backlog twice make seven windows. The seventh has (6 % 6) × 36 = 0 as its
// offset, so x is 90 again.
it('opens one window for each input, the seventh where the first is', () => {
  const inputs: MetricInput[] = ['backlog', 'unpaid', 'backlog', 'overdue', 'byClient', 'cancelled', 'deposited', 'receivable']
  const windows = inputs.reduce<readonly InputWindow[]>(withInputWindow, [])
  expect(windows.map(({ corner }) => corner.x)).toEqual([90, 126, 162, 198, 234, 270, 90])
})

it.each([
  [14, '2026. 3. 5. 오후 2:07:09'],
  [0, '2026. 3. 5. 오전 12:07:09'],
])('writes the time of an analysis at hour %i', (hour, text) => {
  // The date is built from local parts, so the text holds in any time zone; month 2 is March.
  expect(analysisTime(new Date(2026, 2, 5, hour, 7, 9).getTime())).toBe(text)
})
