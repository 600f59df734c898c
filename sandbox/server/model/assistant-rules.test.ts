/*
 * Checks the real prompts of the client against the sandbox's rule-based model: a system prompt is
 * built as the client builds it, `askModel` answers from it, and the answer is compared or parsed.
 * A change to the wording of a prompt can therefore break a rule, and shows here.
 */
import { expect, test } from 'vitest'
import { buildChannelAiPrompt } from '~/assistant/prompts/channel-prompt'
import { buildMailAiPrompt } from '~/assistant/prompts/mail-prompt'
import { calendarExamplePrompts, channelQuickPrompts, mailQuickPrompts } from '~/assistant/prompts/quick-prompts'
import { parseCalendarDraft } from '~/assistant/quick-add/calendar-draft'
import { buildCalendarAiPrompt } from '~/assistant/quick-add/calendar-prompt'
import { smallCompany } from '../testing/small-company'
import { worldOf } from '../testing/world'
import { askModel } from './model'

/**
 * Gives back the error text when there is no answer, so a failure shows up in the comparison as
 * readable text.
 */
async function answerTo(system: string, content: string): Promise<string> {
  const { world } = await worldOf(smallCompany())
  const answer = await askModel(world, { door: 'gateway', system, messages: [{ role: 'user', content }] })
  return answer.ok ? answer.text : answer.error
}

/**
 * Written without a zone, as are the expected times, so both are read as local time and the tests
 * hold in any time zone.
 */
const thursday = new Date('2026-03-05T14:20:00')
/**
 * Taken by position, so the order of the example prompts matters.
 */
const [meeting = '', review = '', standUp = '', lunch = ''] = calendarExamplePrompts.map(({ prompt }) => prompt)

// The stand-up on Tuesdays and Thursdays starts on Tuesday the 10th: the fixed day is a Thursday,
// but 14:20 is already past nine. Where a sentence gives no end, as in the last row, one hour is
// assumed.
test.each<[sentence: string, start: string, end: string, fields: object]>([
  [meeting, '2026-03-06T15:00', '2026-03-06T16:00', { title: '주간회의', location: '회의실A' }],
  [review, '2026-03-09T10:00', '2026-03-09T11:00', { title: '디자인 리뷰', recurrence: null }],
  [standUp, '2026-03-10T09:00', '2026-03-10T10:00', { title: '스탠드업', recurrence: { freq: 'WEEKLY', byweekday: [2, 4] } }],
  [lunch, '2026-03-06T12:30', '2026-03-06T14:00', { title: '거래처 점심 미팅' }],
  ['모레 오전 11시 본사에서 박하린과 계약 미팅', '2026-03-07T11:00', '2026-03-07T12:00', { title: '계약 미팅', attendeeNames: ['박하린'] }],
])('"%s" begins at %s', async (sentence, start, end, fields) => {
  const draft = parseCalendarDraft(await answerTo(buildCalendarAiPrompt(thursday), sentence), thursday)
  expect(draft).toMatchObject({ ...fields, start_at: new Date(start).toISOString(), end_at: new Date(end).toISOString() })
})

const mail = {
  from: { name: '백소희', addr: 'sohee@balgeun.example' },
  to: [],
  subject: '견적서',
  date: '2026-03-05',
  text: '견적서를 보냅니다. 금액은 1,200,000원입니다.\n3월 12일까지 회신 부탁드립니다.',
  html: '',
}
const talk = {
  retrieved: [{ sender_name: '봄', text: '사다리는 창고에 있어요' }],
  recent: [
    { sender_name: '단', body: '금요일까지 끝냅니다' },
    { sender_name: '봄', body: '좋아요' },
  ],
}

// The expected pieces come from `mail` and `talk`, which reach the model only inside the system
// prompt. The question about the weather matches nothing there and must not get an invented
// answer.
test.each([
  [buildMailAiPrompt(mail), mailQuickPrompts[0], '1. 견적서를 보냅니다.'],
  [buildMailAiPrompt(mail), mailQuickPrompts[1], '백소희 님'],
  [buildMailAiPrompt(mail), mailQuickPrompts[2], '- 3월 12일까지 회신 부탁드립니다.'],
  [buildMailAiPrompt(mail), mailQuickPrompts[4], '| 금액 | 1,200,000원 |'],
  [buildMailAiPrompt(mail), { prompt: '금액이 얼마인가요?' }, '- 금액은 1,200,000원입니다.'],
  [buildMailAiPrompt(mail), { prompt: '날씨는?' }, '규칙이 없습니다'],
  [buildChannelAiPrompt('오픈', talk), channelQuickPrompts[0], '- 봄: 좋아요'],
  [buildChannelAiPrompt('오픈', talk), channelQuickPrompts[3], '- 단: 금요일까지 끝냅니다'],
  [buildChannelAiPrompt('오픈', talk), { prompt: '사다리는 어디 있나요?' }, '- 봄: 사다리는 창고에 있어요'],
])('a question is answered by quoting the prompt', async (system, question, expected) => {
  expect(await answerTo(system, question?.prompt ?? '')).toContain(expected)
})
