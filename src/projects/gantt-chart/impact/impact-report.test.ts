/*
 * Checks the text of the report: its counts, the limit on listed findings and the line for an
 * empty analysis.
 */
import { expect, test } from 'vitest'
import type { ImpactFinding } from '../records'
import { buildImpactReport } from './impact-report'

const overdue: ImpactFinding = { id: '', severity: 'low', crossSource: false, title: '초과', detail: '3일', suggestion: '', nodes: [] }

test('the report lists thirty findings and counts the rest', () => {
  const late: ImpactFinding = { ...overdue, severity: 'high', crossSource: true, suggestion: '미루세요' }
  const lines = buildImpactReport([late, ...Array.from({ length: 30 }, () => overdue)], '조율안').split('\n')
  expect(lines.slice(1, 6)).toEqual([
    '경보 31건 · 심각 1 · 교차 소스 1',
    '',
    '— 발견된 충돌·위험 —',
    '• [high/교차] 초과 — 3일 → 미루세요',
    '• [low] 초과 — 3일',
  ])
  // The title, counts, blank line and heading take indexes 0 to 3 and the thirty findings 4 to 33,
  // so 34 is the line for the 31st.
  expect(lines.slice(34)).toEqual(['…외 1건', '', '— AI 조율안 —', '조율안'])
  expect(buildImpactReport([]).split('\n').slice(2)).toEqual(['발견된 충돌/위험 없음 👍'])
})
