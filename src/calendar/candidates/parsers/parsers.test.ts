/*
 * Checks the way from a model's reply to a draft, and which parsers run in which order. The first
 * two tables call normalizeCandidateDraft directly, with replies to repair and replies to refuse.
 * The third runs detectCalendarCandidate against an api that notes each step. The clock stands at
 * Friday, 6 March 2026, 10:00 in Seoul, so words such as "내일" have fixed results.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { detectCalendarCandidate } from './detect-candidate'
import { normalizeCandidateDraft } from './normalize'

/**
 * Takes Seoul time and gives ISO in UTC: '03-09T15:00' becomes "2026-03-09T06:00:00.000Z".
 */
const seoul = (time: string) => new Date(`2026-${time}+09:00`).toISOString()
/**
 * A half-hour meeting on the Monday after the fixed Friday; the rows below change single fields of
 * it.
 */
const reply = { is_event: true, confidence: 0.9, title: '회의', start_at: seoul('03-09T15:00'), end_at: seoul('03-09T15:30') }

beforeEach(() => {
  // The parsers use local methods such as setHours, so the results depend on the zone of the
  // process.
  vi.stubEnv('TZ', 'Asia/Seoul')
  // A Friday.
  vi.useFakeTimers({ now: new Date(seoul('03-06T10:00')) })
})
afterEach(() => void vi.useRealTimers())

// "내일" moves the meeting to the 7th and keeps its 30 minutes. With the end equal to the start the
// length is 0, so an hour is used. "1/2" is an explicit date and wins over "내일". The next Friday
// is the 13th, because today does not count.
test.each<[string, object, object]>([
  ['내일 3시 회의', reply, { start_at: seoul('03-07T15:00'), end_at: seoul('03-07T15:30'), needs_confirmation: false }],
  ['모레 3시 회의', { ...reply, end_at: reply.start_at }, { end_at: seoul('03-08T16:00') }],
  ['내일 말고 1/2 회의', { ...reply, start_at: seoul('01-02T15:00') }, { start_at: seoul('01-02T15:00') }],
  ['3시 견적 회의 잡아줘', { ...reply, title: 'Meeting', confidence: undefined }, { title: '3시 견적 회의', needs_confirmation: true }],
  [
    '매주 금요일 보고',
    { is_event: false },
    { title: '보고', start_at: seoul('03-13T00:00'), all_day: true, recurrence: { freq: 'WEEKLY', byweekday: [5], count: null } },
  ],
  [
    '3시 회의',
    { ...reply, title: 7, all_day: 'yes', location: [], attendees: ['아라', ' ', 3], warnings: '없음' },
    { title: '3시 회의', all_day: false, location: null, attendees: ['아라'], needs_confirmation: false },
  ],
  [
    '반복 회의',
    { ...reply, recurrence: { freq: 'WEEKLY', interval: 900.5, byweekday: [1, 9, '2'], count: 5000, until: '언젠가' } },
    { recurrence: { interval: 366, byweekday: [1], count: 730, until: null } },
  ],
])("the model's reply to '%s' is cleaned", (text, answer, draft) => {
  // Compares only the fields a row names; a refused reply gives undefined and fails.
  expect(normalizeCandidateDraft(answer, text)?.draft).toMatchObject(draft)
})

// One fault in each row: a text instead of true, an end that is no time, a start three days back
// where two are allowed, and one about 373 days ahead where 370 are.
test.each([{ is_event: 'true' }, { end_at: '곧' }, { start_at: seoul('03-03T09:00') }, { start_at: '2027-03-14T09:00' }])(
  'a reply with %o gives no draft',
  (wrong) => {
    expect(normalizeCandidateDraft({ ...reply, ...wrong }, '3시 회의')).toBeNull()
  },
)

/**
 * The code fence makes the reply pass through the cutting out of the JSON as well.
 */
const fenced = (answer: object) => `\`\`\`json\n${JSON.stringify(answer)}\n\`\`\``

// 'quick' finds nothing, so the next parser gets its turn. "매일 운동" has no schedule hint and leaves
// the model alone. The trailing comma is no valid JSON, and 0.5 is below the least confidence, so
// neither reply is stored.
test.each([
  ['어제 회의 잘 마쳤습니다', fenced(reply), []],
  ['회의 마쳤습니다, 내일 다시 하자', fenced(reply), ['quick', 'model', 'stored']],
  ['매일 운동', fenced(reply), ['quick']],
  ['매주 월요일 10시 회의', fenced(reply), ['model', 'stored']],
  ['매주 월요일 10시 회의', '월요일에 회의가 있네요.', ['model', 'quick']],
  ['내일 3시 회의', '{"is_event": true,}', ['quick', 'model']],
  ['내일 3시 회의', fenced({ ...reply, confidence: 0.5 }), ['quick', 'model']],
  ['회의요', fenced(reply), ['quick']],
])("'%s' with the reply %j goes to %j", async (text, modelReply, expected) => {
  const steps: string[] = []
  // Makes an api method that notes its name when called and then gives the fixed answer.
  const step =
    <Answer>(name: string, answer: Answer) =>
    async () => {
      steps.push(name)
      return answer
    }
  standInApi({
    calendarCandidates: { detect: step('quick', null), upsertAiDraft: step('stored', { id: 'c', draft: {} }) },
    webllmModels: { status: async () => ({ available: true }) },
    webllm: { status: async () => ({}), preload: async () => ({ ok: true }), generate: step('model', { ok: true, text: modelReply }) },
  })
  const candidate = await detectCalendarCandidate('m', text, { quick: true, ai: true })
  expect(steps).toEqual(expected)
  // Only the storing step returns a candidate here, so an id proves that the draft went through
  // it.
  expect(candidate?.id).toBe(steps.includes('stored') ? 'c' : undefined)
})
