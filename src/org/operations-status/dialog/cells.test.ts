/*
 * Checks the texts and levels that cells, backup messages and formatters make from a report. The
 * cases give bareReport only the fields they are about, so the fallbacks for absent fields are
 * exercised too. The cell cases look for one whole cell with toContainEqual, which leaves the
 * order of the cells untested.
 */
import { expect, test } from 'vitest'
import { reportLevels } from '../levels'
import { bareReport } from '../testing/bare-report'
import { backupCells, backupMessages, codingAgentCells, lastResponseCells } from './cells'
import { describeReport, formatStatusBytes, formatUptime } from './formats'

/**
 * Local date parts, where month 2 is March, for the moment that the cases expect as '3월 5일 오후
 * 02:07'.
 */
const time = new Date(2026, 2, 5, 14, 7).getTime()

// 9.96 is below 10 and keeps one decimal, which rounds it to 10.0%. 84.9 prints as 85% but is
// still ok, since the level comes from the unrounded number. An expected level of undefined also
// matches a cell without that key.
test.each([
  ['저장소', {}, '미수집', undefined],
  ['저장소', { repo_used_pct: 9.96, repo_used_bytes: 0, repo_total_bytes: 1024 }, '10.0% · 0B/1.0KB', 'ok'],
  ['저장소', { repo_used_pct: 84.9 }, '85% · -/-', 'ok'],
  ['저장소', { repo_used_pct: 85 }, '85% · -/-', 'warn'],
  ['저장소', { repo_used_pct: 95 }, '95% · -/-', 'error'],
  ['스냅샷', { snapshot_count: 0 }, '0개 · -', 'warn'],
  ['정리', { last_prune_status: '' }, '대기', undefined],
  ['점검', { last_check_status: 'failed', last_check_at: time }, '오류 · 3월 5일 오후 02:07', 'warn'],
  ['데이터', { log_accessible: false, last_ok_at: time, last_status: 'warn' }, '로그 없음', 'warn'],
  ['데이터', { last_ok_at: null, last_message: 'no space' }, 'no space', undefined],
])('the backup cell %s for %j', (label, data, value, level) => {
  expect(backupCells(bareReport({ data }).backup)).toContainEqual({ label, value, level })
})

// resets_at is in seconds, hence time / 1000, while the backup times above are milliseconds.
test.each([
  ['5시간', { limit: { five_hour: { used_percentage: 79.9 } } }, '80%', 'ok'],
  ['7일', { limit: { seven_day: { used_percentage: 80, resets_at: time / 1000 } } }, '80% · 3월 5일 오후 02:07', 'warn'],
  ['인증', { auth: { ok: false, subscription: 'team' } }, '확인 필요', 'warn'],
  ['컨텍스트', { last_response: { context_window: { remaining_percentage: 0 } } }, '- / 잔여 0%', undefined],
  ['비용/시간', { last_response: { cost: { total_cost_usd: 0, total_duration_ms: 1240 } } }, '$0.0000 · 1.2s', undefined],
])('the AI cell %s for %j', (label, agent, value, level) => {
  const { ai } = bareReport({ agent })
  expect([...codingAgentCells(ai), ...lastResponseCells(ai)]).toContainEqual({ label, value, level })
})

// The worse status of the pair wins. A status outside the known levels, 'odd', counts like a
// missing one and leaves the pair at ok.
test.each([
  ['warn', 'error', 'error'],
  ['ok', 'unknown', 'unknown'],
  [undefined, 'odd', 'ok'],
])('backups that are %s and %s count as %s', (data, env, level) => {
  expect(reportLevels(bareReport({ data: { last_status: data }, env: { last_status: env } })).backup).toBe(level)
})

// The hint stands in for env alone, as data has a message of its own.
test('a backup without a message tells where its status file was looked for', () => {
  const { backup } = bareReport({ data: { checked_paths: ['a', 'b'], last_message: 'done' } })
  expect(backupMessages(backup)).toBe('데이터: done · 환경: 상태 파일 없음 · 확인 경로 2개')
})

// TB is the largest unit, so 1024 ** 5 stays at 1024TB. A lifetime of 20 000 ms is a third of a
// minute and is raised to 1분.
test('sizes, uptimes and the lifetime of the cache at their edges', () => {
  expect([1023, 10_240, 1024 ** 5].map(formatStatusBytes)).toEqual(['1023B', '10KB', '1024TB'])
  expect([59, 3600, 90_000].map(formatUptime)).toEqual(['0분', '1시간 0분', '1일 1시간'])
  expect(describeReport(bareReport({ top: { checked_at: time, cache: { ttl_ms: 20_000 } } }))).toBe('3월 5일 오후 02:07 · 신규 · 1분')
})
