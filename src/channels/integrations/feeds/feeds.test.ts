/*
 * Checks what a feed form sends to the server and how an integration is worded. The sending cases
 * start from one filled-in draft and change a few fields, while the wording cases do the same with
 * one stored integration. Only the next-run cases depend on the clock, so they set a fake time
 * themselves.
 */
import { afterEach, expect, it, vi } from 'vitest'
import type { FeedIntegration } from '~/platform/bridge/namespaces/integrations'
import { changedFeedSpec, draftOf, type FeedIntegrationDraft, feedIntegrationSpec, newFeedIntegrationDraft } from './feed-draft'
import { describeFeedSchedule, feedIntegrationStatus, formatNextRunIn } from './feed-format'

/**
 * The blanks around name and address are deliberate: the expected values below are trimmed. The
 * path, interval and repost flag come from the new draft's defaults.
 */
const typed = { ...newFeedIntegrationDraft([]), name: ' 정산 봇 ', base_url: ' https://shop.example ' }
const sent = { name: '정산 봇', base_url: 'https://shop.example', feed_path: '/v1/feed', repost_on_update: true }
const everyHalfHour = { schedule_kind: 'interval', interval_minutes: 30 }

// Each case adds its schedule to the shared fields, so a daily draft must not send
// interval_minutes. "25:99" passes through because building the spec splits the times but does not
// check them.
it.each<[string, Partial<FeedIntegrationDraft>, object]>([
  ['the usual path for none', { feed_path: ' ' }, everyHalfHour],
  ['no key for blanks, so that the stored one stays', { api_key: '  ' }, everyHalfHour],
  ['a new key', { api_key: ' k ' }, { ...everyHalfHour, api_key: 'k' }],
  [
    'only the times of a daily schedule',
    { schedule_kind: 'daily', daily_times: '9:00, 18:30,25:99, ' },
    { schedule_kind: 'daily', daily_times: ['9:00', '18:30', '25:99'] },
  ],
])('sends %s', (_, fields, schedule) => {
  expect(feedIntegrationSpec({ ...typed, ...fields })).toEqual({ ...sent, ...schedule })
})

// A change to any schedule field sends the schedule whole: 10 minutes goes out together with its
// kind, and switching to daily brings along the "09:00" already held in the draft.
it.each<[Partial<FeedIntegrationDraft>, object]>([
  [{}, {}],
  [
    { name: '주문 봇', api_key: 'k' },
    { name: '주문 봇', api_key: 'k' },
  ],
  [{ interval_minutes: 10 }, { schedule_kind: 'interval', interval_minutes: 10 }],
  [{ schedule_kind: 'daily' }, { schedule_kind: 'daily', daily_times: ['09:00'] }],
])('sends of a stored one only what %o changes', (fields, changes) => {
  expect(changedFeedSpec(typed, { ...typed, ...fields })).toEqual(changes)
})

/**
 * Daily but without daily_times, which the schedule text and the last test both rely on.
 */
const integration: FeedIntegration = {
  ...{ _id: 'f', name: '정산 봇', channel_slug: 'shop', base_url: 'https://shop.example', feed_path: '/v1/feed', has_api_key: false },
  ...{ schedule_kind: 'daily', timezone: 'Asia/Seoul', repost_on_update: true, active: true, consecutive_failures: 0 },
}

it.each<[Partial<FeedIntegration>, string]>([
  [{ last_status: 'unchanged' }, '활성'],
  [{ last_status: 'error' }, '오류'],
  [{ last_status: 'error', consecutive_failures: 1 }, '오류 ×1'],
  [{ active: false, consecutive_failures: 3 }, '중지'],
])('labels %o', (fields, text) => {
  expect(feedIntegrationStatus({ ...integration, ...fields }).text).toBe(text)
})

it('describes the schedule', () => {
  expect(describeFeedSchedule({ ...integration, daily_times: ['9:00', '18:00'] })).toBe('매일 9:00, 18:00 (Asia/Seoul)')
  expect(describeFeedSchedule(integration)).toBe('매일 (시각 미설정)')
})

afterEach(() => vi.useRealTimers())

it.each([
  ['', '-'],
  ['soon', '-'],
  ['2026-03-05T09:00:00', '곧 실행'],
  ['2026-03-05T09:59:24', '59분 후'],
  ['2026-03-05T09:59:36', '1시간 후'],
  ['2026-03-05T12:05:00', '3시간 5분 후'],
  ['2026-03-06T09:00:00', '26. 3. 6. 오전 09:00'],
])('the next run at "%s" is "%s"', (time, text) => {
  // Neither this time nor those of the cases name a zone, so both are read as local time and the
  // differences hold on any machine. 59 min 24 s rounds down to 59 minutes, 59 min 36 s up to a
  // full hour.
  vi.useFakeTimers({ now: new Date('2026-03-05T09:00:00') })
  expect(formatNextRunIn(time)).toBe(text)
})

it('invents no time for a daily feed that has none', () => {
  // For a daily integration without times the draft holds an empty text instead of the default
  // "09:00", so saving it untouched adds no run.
  expect(feedIntegrationSpec(draftOf(integration))).toMatchObject({ daily_times: [] })
})
