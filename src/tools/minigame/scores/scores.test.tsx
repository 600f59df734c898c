// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { normalizeManifest } from '~/foundation/plugins/platforms'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { samplePlugin } from '~/foundation/plugins/testing/sample-plugin'
import { getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { ScoreOutcome } from '../records'
import { outcomeText, recordNotice } from './outcome'
import { useScores } from './use-scores'

/**
 * Puts the hook on a key-value store in memory and a fetch that hangs until the test answers it.
 * The store and the list of submissions stay readable after the hook is unmounted.
 */
function arcade(stored: Record<string, unknown> = {}) {
  const store = new Map(Object.entries(stored))
  const submissions: { body: Record<string, unknown>; answer(status: number, body: object): Promise<void> }[] = []
  vi.stubGlobal(
    'fetch',
    (_: string, { body }: RequestInit) =>
      new Promise<Response>((resolve) => {
        // Resolving inside act lets React apply the state changes that follow before the test goes
        // on.
        const answer = (status: number, json: object) => act(async () => resolve(new Response(JSON.stringify(json), { status })))
        submissions.push({ body: JSON.parse(String(body)), answer })
      }),
  )
  standInApi({
    getSettings: async () => ({ server_url: 'https://talk.example', client_token: 'T', user_tag: 'ara' }),
    plugin: {
      storage: {
        // A key that was never written reads as null, so a game without a stored best starts from
        // null.
        kvGet: async (_: string, key: string) => store.get(key) ?? null,
        kvSet: async (_: string, key: string, value: unknown) => void store.set(key, value),
      },
    },
  })
  const context = createPluginContext(normalizeManifest(samplePlugin('minigame')))
  const view = renderHook(() => useScores(context, { id: 'dino', scoreUnit: 'm' }))
  return { ...view, store, submissions }
}

/**
 * Its score of 120 is what the server answers, and the notice is built from that answer rather
 * than from the score that was saved.
 */
const accepted = { ok: true, flagged: false, personalBest: true, isCompanyRecord: false, rank: 3, score: 120 }

test('scores that come while one hangs are kept here at once and handed in after it, even when the game was left', async () => {
  const { result, unmount, store, submissions } = arcade({ 'best:dino': 90 })
  await act(async () => {
    // Three saves start without waiting for one another. Against the stored 90, the 80 changes
    // nothing, 120 raises the best, and 100 must not lower it again.
    for (const score of [80, 120, 100]) void result.current.save({ score, durationMs: 9000 })
  })
  expect(result.current).toMatchObject({ best: 120, isSaving: true })
  expect(store.get('best:dino')).toBe(120)
  // The other two wait their turn, so only the first has reached fetch.
  expect(submissions.map(({ body }) => body.score)).toEqual([80])

  // A refused score must not block the queue: 120 and 100 still go out after this failure.
  await submissions[0]?.answer(500, {})
  unmount()
  // Each place is an index into submissions. The next request appears only once the one before is
  // answered, hence the wait for place + 1 entries.
  for (const [place, personalBest] of [
    [1, true],
    [2, false],
  ] as const) {
    await vi.waitFor(() => expect(submissions).toHaveLength(place + 1))
    await submissions[place]?.answer(200, { ...accepted, personalBest })
  }
  expect(submissions.map(({ body }) => body)).toMatchObject([
    { game_id: 'dino', score: 80, duration_ms: 9000, client: { platform: 'unknown', app_version: '' } },
    { score: 120 },
    { score: 100 },
  ])
  // One notice for three scores: 80 was refused, and 100 came back without a personal best.
  await vi.waitFor(() => expect(getToasts().map(({ message }) => message)).toEqual(['개인 최고 기록 경신! 120m']))
})

/**
 * An ordinary accepted score of 1234 at rank 3; each row below changes only what it is about.
 */
const outcome = (more: Partial<ScoreOutcome>): ScoreOutcome => ({ ...accepted, personalBest: false, score: 1234, ...more })

// The rows pin the order of the cases: an error hides everything else, and a flagged score hides a
// personal best under the game while the notice still tells it.
test.each<[Partial<ScoreOutcome>, string, string | undefined]>([
  [{ flagged: true, personalBest: true }, '점수가 기록되었지만 검토 대기 상태입니다.', '개인 최고 기록 경신! 1,234점'],
  [{ isCompanyRecord: true, personalBest: true }, '전사 신기록! 현재 1위 — 1,234점', '🏆 전사 신기록! 1,234점'],
  [{ personalBest: true, rank: null }, '개인 최고 경신! 현재 -위', '개인 최고 기록 경신! 1,234점'],
  [{}, '기록 저장됨 — 1,234점 · 현재 3위', undefined],
  [{ ok: false, error: '로그인이 필요합니다.' }, '로그인이 필요합니다. · 점수는 이 기기에 저장되었습니다.', undefined],
])('%j is told as "%s"', (more, text, notice) => {
  expect(outcomeText(outcome(more), '점')).toBe(text)
  expect(recordNotice(outcome(more), '점')).toBe(notice)
})
