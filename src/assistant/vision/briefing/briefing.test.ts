/*
 * Checks scores, message texts, channels and the daily timer against a clock that stands still at
 * 12 March 2026, 09:00:05 local time. Each test starts with empty local storage and a fresh
 * context, whose `publish` and `log` are mocks that record what was sent or warned of. The timer
 * tests move the clock by hand, so the order of their steps is part of what they prove.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { saveVisionItem } from '../data/items'
import { saveVisionProject } from '../data/projects'
import type { VisionItem } from '../data/records'
import { saveVisionSettings } from '../settings/settings'
import { sampleItem } from '../testing/sample-item'
import { type VisionTestContext, visionContext } from '../testing/vision-context'
import { briefingText, fireMorningBriefing, startBriefingTimer } from './briefing'
import { formatVisionChange, publishVisionChange, type VisionChange } from './change-post'
import { recommendVisionItems } from './recommend'

/**
 * Exact to the millisecond, because the clock is faked and does not run on between this call and
 * the code under test.
 */
const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString()
const daysAgo = (days: number) => hoursAgo(24 * days)

const project = { id: 'p-parlora', name: '상용화', color: 'indigo', archived: false, created_at: '', updated_at: '' }
let context: VisionTestContext['context']
beforeEach(async () => {
  // The mark of the last briefing day lives in local storage. Left there, it would make a later
  // test find its day already taken.
  localStorage.clear()
  vi.stubGlobal('window', new EventTarget())
  // Months count from 0, so 2 is March. Only the date and intervals are faked; promises and other
  // timers work as usual, so awaited calls still finish. The five seconds put the clock inside the
  // minute 09:00, not on its edge.
  vi.useFakeTimers({ now: new Date(2026, 2, 12, 9, 0, 5), toFake: ['Date', 'setInterval', 'clearInterval'] })
  ;({ context } = await visionContext())
})

// The sums behind the scores, with 500 for the sample's own priority: 1000 + 100 + 200 + 10 =
// 1310; 500 + 800 + 200 + 2.5, rounded to 1503; 200 - 500 - 1000 + 30 = -1270; 500 + 100 - 1000 +
// 30 = -370; 500 + 100 + 200 + 30 = 830. 400 days of waiting count as 30.
test.each<{ item: Partial<VisionItem>; days?: number; score: number; reason: string }>([
  { item: { priority: 'immediate' }, days: 10, score: 1310, reason: '즉시 우선순위, 시작 안 함' },
  { item: { status: 'in_progress', progress: 40, dependencies: ['done'] }, days: 2.5, score: 1503, reason: '진행 중 (40%)' },
  { item: { priority: 'half', status: 'blocked', dependencies: ['open'] }, score: -1270, reason: '막힘 — 해결 필요, 의존성 미해결' },
  { item: { progress: 10, dependencies: ['dropped'] }, score: -370, reason: '의존성 미해결' },
  { item: { progress: 10 }, score: 830, reason: '대기 중' },
])('a recommendation scores $score', ({ item, days = 400, score, reason }) => {
  // These lend their status to the dependencies. 'done' frees an item although it lies in another
  // project, while a cancelled one does not. None of them may turn up in the result itself.
  const others = [
    sampleItem({ id: 'done', status: 'done', project_id: 'p-other' }),
    sampleItem({ id: 'dropped', status: 'cancelled' }),
    sampleItem({ id: 'open', project_id: 'p-other' }),
  ]
  const items = [...others, sampleItem({ ...item, created_at: daysAgo(days) })]
  expect(recommendVisionItems({ items, projectId: 'p-parlora' })).toMatchObject([{ item: { id: 'M-1' }, score, reason }])
})

test('equal scores keep the order of the list', () => {
  // Four items against the default limit of three, so the last one falls away.
  const items = ['a', 'b', 'c', 'd'].map((id) => sampleItem({ id }))
  expect(recommendVisionItems({ items }).map(({ item }) => item.id)).toEqual(['a', 'b', 'c'])
})

test.each<[VisionChange, string]>([
  [{ kind: 'progress', from: 95, to: 100 }, '📈 《상용화》 [M-1] 검색 속도 — 진행 95% → 100% (🟠 다음 분기 (3개월))'],
  [{ kind: 'status', from: 'in_progress', to: 'blocked' }, '🔄 《상용화》 [M-1] 검색 속도 — 상태 진행 중 → 막힘'],
  [{ kind: 'decision', text: '밤에 만든다' }, '📝 《상용화》 [M-1] 검색 속도 — 결정: 밤에 만든다'],
  [{ kind: 'created' }, '🆕 《상용화》 [M-1] 검색 속도 추가됨 (🟠 다음 분기 (3개월))'],
  [{ kind: 'done' }, '✅ 《상용화》 [M-1] 검색 속도 완료'],
])('a change reads %j', (change, text) => {
  expect(formatVisionChange(sampleItem(), change, project)).toBe(text)
})

test('changes go to the project’s channel, else to that of the settings, and only when wanted', async () => {
  const post = (publish_channel?: string) => publishVisionChange(context, sampleItem(), { kind: 'done' }, { ...project, publish_channel })
  // Nothing is sent yet, as publishing on change is off until the settings turn it on.
  await post('dev')
  expect(context.publish).not.toHaveBeenCalled()
  saveVisionSettings({ publishOnChange: true, publishChannel: 'plans' })
  await post('dev')
  // A channel of blanks is trimmed to nothing, so this goes to 'plans' from the settings.
  await post('  ')
  // With neither channel set, 'roadmap' is left. This send is also the one that is rejected, yet
  // `post` still resolves and only a warning is logged.
  saveVisionSettings({ publishChannel: '' })
  context.publish.mockRejectedValueOnce(new Error('없는 채널'))
  await post()
  expect(context.publish.mock.calls.map(([channel]) => channel)).toEqual(['dev', 'plans', 'roadmap'])
  expect(context.log.warn).toHaveBeenCalledWith('vision: publish 실패', '없는 채널')
})

test('the briefing tells of progress, of what to do next and of what is stuck', () => {
  const reports = (...values: number[]) => values.map((progress) => ({ at: hoursAgo(2), by: 'me', delta: '', progress }))
  // Seven items overflow the limit of five lines, which leaves "+2". Of the reports 20, 35 and 50
  // the text gives only the first and the last.
  const moved = Array.from({ length: 7 }, (_, n) =>
    sampleItem({ id: `P-${n}`, status: 'in_progress', progress: 50, updates: reports(20, 35, 50) }),
  )
  // Both reports inside the 24 hours say 20, so nothing moved. The one of 25 hours ago must be
  // left out: counted as the last value, it would show a change from 20 to 5.
  const unmoved = sampleItem({
    id: 'U',
    status: 'done',
    updates: [...reports(20, 20), { at: hoursAgo(25), by: 'me', delta: '', progress: 5 }],
  })
  // Its project is not in the list, so the id stands in for the name. Being blocked, it scores far
  // below the seven in progress and stays out of the five recommendations.
  const stuck = sampleItem({ id: 'B', title: '서명', status: 'blocked', project_id: 'p-gone' })
  expect(briefingText('2026-03-12', [...moved, unmoved, stuck], [project])).toBe(
    [
      '🌅 Vision morning briefing — 2026-03-12',
      '',
      '📈 어제 진행 (7건)',
      ...[0, 1, 2, 3, 4].map((n) => `  · [P-${n}] 검색 속도 — 20% → 50%`),
      '  · … +2건',
      '',
      '🎯 오늘 추천 (5건)',
      ...[0, 1, 2, 3, 4].map((n) => `  · [P-${n}] 검색 속도 (상용화) — 진행 중 (50%)`),
      '',
      '🚧 막힌 곳 (1건)',
      '  · [B] 서명 (p-gone)',
      '',
      '전체 활성 8건 / 완료 1건',
    ].join('\n'),
  )
  expect(briefingText('2026-03-12', [], [])).toContain(
    '📈 어제 진행 (0건)\n  · 진행 없음\n\n🎯 오늘 추천 (0건)\n\n전체 활성 0건 / 완료 0건',
  )
})

test('the timer sends one briefing a day, in the set minute; a forced one takes its place', async () => {
  saveVisionSettings({ briefingEnabled: true, briefingTime: '09:01' })
  await saveVisionProject(context, project)
  await saveVisionItem(context, sampleItem())
  const stop = startBriefingTimer(context)
  // The timer's own first check ran just before and found the same: it is 09:00, and the briefing
  // is set for 09:01.
  expect(await fireMorningBriefing(context)).toEqual({ fired: false, reason: 'not-time' })
  // The clock reaches 09:01:05 and the interval fires once. Its check was queued first, so the
  // call below waits for that briefing to be sent and marked, then finds the day taken.
  vi.advanceTimersByTime(60_000)
  expect(await fireMorningBriefing(context)).toEqual({ fired: false, reason: 'already-today' })
  expect(context.publish.mock.calls).toMatchObject([['roadmap', { title: 'Vision briefing 2026-03-12', priority: 'normal' }]])

  // The next day, half an hour before the set minute. The forced briefing marks the 13th, so at
  // 09:01 there is nothing left to send.
  vi.setSystemTime(new Date(2026, 2, 13, 8, 30))
  expect(await fireMorningBriefing(context, true)).toEqual({ fired: true })
  vi.setSystemTime(new Date(2026, 2, 13, 9, 1))
  expect(await fireMorningBriefing(context)).toEqual({ fired: false, reason: 'already-today' })
  stop()
  expect(vi.getTimerCount()).toBe(0)
})

test('a briefing that could not be sent says why, and the day stays open', async () => {
  expect(await fireMorningBriefing(context)).toEqual({ fired: false, reason: 'disabled' })
  saveVisionSettings({ briefingTime: '9:00' })
  // Force passes over the switch but not over a malformed time: '9:00' lacks its leading zero.
  expect(await fireMorningBriefing(context, true)).toEqual({ fired: false, reason: 'invalid time' })

  saveVisionSettings({ briefingEnabled: true, briefingTime: '09:00' })
  // The clock still stands in the set minute 09:00. Because the failed attempt left no mark, the
  // unforced call further down can go out.
  expect(await fireMorningBriefing({ ...context, publish: undefined }, true)).toEqual({
    fired: false,
    reason: 'error: messenger.publish 권한 없음',
  })
  expect(context.log.warn).toHaveBeenCalled()
  expect(await fireMorningBriefing(context)).toEqual({ fired: true })
})
