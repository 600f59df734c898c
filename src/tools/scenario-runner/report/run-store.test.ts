import { expect, test } from 'vitest'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { initialScenarioSnapshot, type ScenarioRunSnapshot } from '../snapshot'
import { buildScenarioReport, formatScenarioMarkdown } from './report'
import { loadScenarioHistory, saveScenarioRun, scenarioHistoryKeep } from './run-store'

const run: ScenarioRunSnapshot = {
  ...initialScenarioSnapshot,
  scenarioId: 'tour',
  packId: 'pack',
  phase: 'done',
  verdict: 'fail',
  reasons: ['알림'],
  startedAt: 1_000_000,
  finishedAt: 1_002_500,
  steps: [
    { stepId: 'a', ord: 0, kind: 'given', mode: 'auto', title: '연결', status: 'pass', durationMs: 1, evidence: { header: 'Bearer abc' } },
    { stepId: 'b', ord: 1, kind: 'then', mode: 'auto', title: '확인', status: 'timeout', durationMs: 2, detail: '시간 초과', evidence: {} },
  ],
}

test('the history keeps the newest runs, also after the clock was set back', async () => {
  const database = memoryDatabase()
  standInApi({ plugin: { storage: database } })
  for (let count = 0; count <= scenarioHistoryKeep; count++) await saveScenarioRun(run, '둘러보기', '1.0')
  const newest = await saveScenarioRun({ ...run, startedAt: 1 }, '둘러보기', '1.0')
  const ids = (await loadScenarioHistory()).map(({ id }) => id)
  expect(ids).toHaveLength(scenarioHistoryKeep)
  expect(ids).toContain(newest)
  const [steps] = await database.sqlQuery(
    '',
    'SELECT count(*) AS count, min(run_id) AS oldest, min(evidence) AS evidence FROM step_results',
  )
  expect(steps).toMatchObject({
    count: 2 * scenarioHistoryKeep,
    oldest: Math.min(...ids),
    evidence: '{"header":"Bearer ‹redacted:bearer›"}',
  })
}, 60_000)

test('a report reads as a message', () => {
  const report = buildScenarioReport(run, { title: '둘러보기', tags: [], appVersion: '1.0', platform: 'Linux' })
  expect(formatScenarioMarkdown(report)).toBe(
    [
      '**둘러보기** — ❌ FAIL  (interactive)',
      '통과 1/2 · 실패 0 · 건너뜀 0 · 시간초과 1 · 2.5s',
      '> 알림',
      '',
      '✅ 1. 연결',
      '⌛ 2. 확인 — 시간 초과',
      '',
      '_env: 1.0 · Linux · 1970-01-01T00:16:42.500Z_',
    ].join('\n'),
  )
})
