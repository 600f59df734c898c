/*
 * Checks the path from sentence to draft: the dates given to the model, the cleaning of its
 * answer, and the Ollama request with its errors. The server is a replaced global fetch, so the
 * real request and reading code runs.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { approvalSettingsDefaults } from '../settings/ai-settings'
import { convertToDraft } from './convert'
import { normalizeDraft } from './normalize'
import { buildDateTable } from './prompt'

const field = (key: string, type: string) => ({ key, label: key, type, required: false, placeholder: '' })
/**
 * The order matters, because an unknown template key falls back to the first.
 */
const templates = [
  { key: 'general', name: '일반', fields: [field('content', 'textarea')] },
  { key: 'leave', name: '휴가', fields: [field('start_date', 'date'), field('days', 'number')] },
]

afterEach(() => void vi.unstubAllGlobals())

// 2026-06-07 is a Sunday and still belongs to the week begun on June 1, so next Monday is the very
// next day. From Wednesday June 3, the Sunday after next is June 21.
test.each([
  ['2026-06-07', '이번 월: 2026-06-01'],
  ['2026-06-07', '- 다음주 월요일 / 다음 월요일 / 다음주 월 / 다음 월: 2026-06-08'],
  ['2026-06-03', '- 어제: 2026-06-02'],
  ['2026-06-03', '- 지난주 월요일: 2026-05-25'],
  ['2026-06-03', '다다음 일: 2026-06-21'],
])('the date table of %s says %s', (today, line) => {
  expect(buildDateTable(today)).toContain(line)
})

// A boolean has no digits and a list is no text, so both come out empty and are dropped, as is a
// field that the template lacks.
test.each([
  [
    { days: '1,500,000원', start_date: '2026.6.8 (월)' },
    { days: '1500000', start_date: '2026-06-08' },
  ],
  [
    { days: '약 3.5일', start_date: '다음주 월요일' },
    { days: '3.5', start_date: '다음주 월요일' },
  ],
  [{ days: true, start_date: ['2026-06-08'], content: '다른 양식' }, {}],
  ['글', {}],
])('the fields %j are cleaned to %j', (fields, cleaned) => {
  expect(normalizeDraft({ template_key: 'leave ', fields }, templates).fields).toEqual(cleaned)
})

// Digits alone would turn "150만원" into 150, and the last amount into 100003.
test.each(['150만원', '2억 5천', '10,000원 x 3개'])('the amount "%s" stays for the user to correct', (days) => {
  expect(normalizeDraft({ template_key: 'leave', fields: { days } }, templates).fields).toEqual({ days })
})

test('an unknown template means the first, and title and extra items are cut', () => {
  // Of 25 items the first 20 are kept; the null and the blank label among them then fall out,
  // which leaves 18.
  const custom_fields = [null, { label: '', value: '값' }, ...Array.from({ length: 23 }, (_, label) => ({ label }))]
  const draft = normalizeDraft({ template_key: 'x', title: '가'.repeat(130), custom_fields }, templates)
  expect([draft.template_key, draft.title.length, draft.custom_fields.length]).toEqual(['general', 120, 18])
  expect(draft.custom_fields[0]).toEqual({ label: '0', value: '' })
})

/**
 * Builds a new Response for each call, since a body can be read only once.
 */
const says = (content: string) => async () => Response.json({ message: { content } })

/**
 * An empty endpoint stands for the default address.
 */
function convertThrough(server: typeof fetch, ollamaEndpoint = '') {
  vi.stubGlobal('fetch', server)
  return convertToDraft({ ...approvalSettingsDefaults, provider: 'ollama', ollamaEndpoint, freeText: '연차', templates })
}

test.each([
  ['', 'http://localhost:11434/api/chat'],
  ['nas:11434/', 'http://nas:11434/api/chat'],
  ['https://models.example', 'https://models.example/api/chat'],
])('the address "%s" leads to %s, and a fenced answer is read', async (endpoint, address) => {
  // The braces in the prose hold no JSON, so the reader has to go on to the fenced block.
  const server = vi.fn<typeof fetch>(says('결과 {입니다}.\n```JSON\n{"title":"연차"}\n```'))
  expect((await convertThrough(server, endpoint)).title).toBe('연차')
  expect(server.mock.lastCall?.[0]).toBe(address)
})

// The answer that is cut off contains a complete inner object, which must not be taken for the
// draft.
test.each([
  ['prose', says('연차를 쓰시는군요.'), '올바른 형식'],
  ['an answer that is cut off', says('{"fields":{"days":"2"},"title":"연'), '올바른 형식'],
  ['an unknown model', async () => new Response('', { status: 404 }), "'ollama pull gemma2:2b'"],
  ['a failure', async () => new Response('메모리 부족', { status: 500 }), 'Ollama 오류 (HTTP 500) 메모리 부족'],
  ['no server', () => Promise.reject(new TypeError('refused')), '확인하세요. (refused)'],
  ['no answer in time', () => Promise.reject(new DOMException('', 'TimeoutError')), '시간 안에 오지 않았습니다'],
])('%s is explained to the user', async (_, server, text) => {
  await expect(convertThrough(server)).rejects.toThrow(text)
})
