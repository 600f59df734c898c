/*
 * Checks what the concierge sends to its two providers, how it reads their answers, and the texts
 * that it builds about the roadmap. The Ollama server is reached by a stubbed `fetch` and Claude
 * by the mocked host service, so each request can be inspected and no network is needed. Both
 * mocks are reset before each test, as some tests expect that no call was made at all.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sampleItem } from '../testing/sample-item'
import { type VisionTestContext, visionContext } from '../testing/vision-context'
import { conciergeRequest } from './conversation'
import { buildVisionBriefingPrompt, buildVisionStateSummary } from './prompts'
import { askVisionAi, probeOllamaEndpoint, type VisionAiConfig } from './providers'

/**
 * Deliberately untidy: the address ends in two slashes and the model names are empty, so the
 * requests below show both the trimming and the default models.
 */
const config: VisionAiConfig = {
  provider: 'ollama',
  ollamaEndpoint: 'http://models.example//',
  ollamaModel: '',
  claudeEndpoint: ' ',
  claudeModel: '',
}
const request = { system: '컨시어지', messages: [{ role: 'user', content: '안녕' }] }
const project = { id: 'p-parlora', name: '상용화', description: '로드맵', color: 'indigo', archived: false, created_at: '', updated_at: '' }

const service = vi.fn<VisionTestContext['context']['service']>()
const server = vi.fn<typeof fetch>()
let context: VisionTestContext['context']
beforeEach(async () => {
  // Resetting drops the answers as well as the recorded calls, so each test has to set up the
  // answers it needs.
  vi.stubGlobal('fetch', server.mockReset())
  ;({ context } = await visionContext(service.mockReset()))
})
afterEach(() => void vi.unstubAllGlobals())

test('the Ollama server gets the system text as its first message', async () => {
  server.mockResolvedValue(Response.json({ message: { content: '네' } }))
  expect(await askVisionAi(context, config, request)).toEqual({ ok: true, provider: 'ollama', model: 'llama3.2', text: '네' })
  const [address, sent] = server.mock.lastCall ?? []
  // Both slashes are gone before the path is added.
  expect(address).toBe('http://models.example/api/chat')
  // This request has no field for the system text, so it travels as a message ahead of the user's.
  expect(JSON.parse(String(sent?.body))).toEqual({
    model: 'llama3.2',
    messages: [{ role: 'system', content: '컨시어지' }, ...request.messages],
    stream: false,
    options: { num_predict: 2048 },
  })
})

// A bad status gives its number and body as the error. A body without a message still counts as an
// answer, with empty text. A refused connection gives the text of its error.
test.each([
  [() => Promise.resolve(new Response('과부하', { status: 500 })), { ok: false, error: 'HTTP 500 과부하' }],
  [() => Promise.resolve(Response.json({})), { ok: true, text: '' }],
  [() => Promise.reject(new Error('refused')), { ok: false, error: 'refused' }],
])('an Ollama server’s trouble is an answer too: %#', async (answer, result) => {
  // The table holds functions, not ready promises. A promise already rejected while the table was
  // built could be reported as unhandled before its case runs.
  server.mockImplementation(answer)
  expect(await askVisionAi(context, config, request)).toMatchObject(result)
})

// The second case has no error text from the host and so reads 'unknown'. A rejected call ends as
// an ordinary result, just as with Ollama.
test.each([
  [async () => ({ ok: true, text: '네' }), { ok: true, text: '네' }],
  [async () => ({ ok: false }), { ok: false, error: 'unknown' }],
  [() => Promise.reject(new Error('gone')), { ok: false, error: 'gone' }],
])('the host asks the gateway for us: %#', async (answer, result) => {
  service.mockImplementation(answer)
  expect(await askVisionAi(context, { ...config, provider: 'claude' }, request)).toEqual({ provider: 'claude', model: 'sonnet', ...result })
  // Here the system text stays a field of its own, unlike in the Ollama request.
  expect(service).toHaveBeenCalledWith('ai.claude-chat', { model: 'sonnet', ...request, max_tokens: 2048 })
})

test('without a provider nobody is asked; a server that refuses is not there', async () => {
  expect(await askVisionAi(context, { ...config, provider: 'none' }, request)).toMatchObject({ ok: false, provider: 'none' })
  // Neither way out was used, so 'none' is settled before a request is made.
  expect([server.mock.calls, service.mock.calls]).toEqual([[], []])
  // The server does answer here, but with an error status, and that is enough to count as absent.
  server.mockResolvedValue(new Response('', { status: 404 }))
  expect(await probeOllamaEndpoint('http://models.example')).toBe(false)
})

test('the summary tells each item under its project, with its last decisions', () => {
  // Five decisions, of which the summary tells the last three, oldest of them first.
  const decisions = ['1', '2', '3', '4', '5'].map((text) => ({ at: '', by: 'me', text }))
  // The description is one character over the limit: 200 are kept and an ellipsis marks the cut.
  // CR-1 and CR-5 are not among the items, yet are still listed as dependencies.
  const item = sampleItem({
    priority: 'immediate',
    status: 'in_progress',
    progress: 40,
    effort: '1주',
    dependencies: ['CR-1', 'CR-5'],
    description: '가'.repeat(201),
    decisions,
  })
  // The second item's project is unknown, so its id serves as the heading and no description
  // follows. That item also shows that effort, dependencies and decisions leave no empty traces
  // when there are none.
  expect(buildVisionStateSummary([item, sampleItem({ id: 'X', project_id: 'p-gone', status: 'done' })], [project])).toBe(
    [
      '## 현재 상태',
      '전체 2건 · 즉시 우선순위 활성 1건 · 진행 중 1건 · 막힘 0건 · 완료 1건',
      '',
      '## 상용화',
      '> 로드맵',
      '',
      '### [M-1] 검색 속도',
      '🔴 즉시 (한 달) · 진행 중 · 40% (1주) deps=[CR-1,CR-5]',
      `${'가'.repeat(200)}…`,
      '결정:',
      '  - 3',
      '  - 4',
      '  - 5',
      '',
      '## p-gone',
      '',
      '### [X] 검색 속도',
      '🟠 다음 분기 (3개월) · 완료 · 0%',
      '',
    ].join('\n'),
  )
})

test('of more than eighty items the open ones are told first', () => {
  // With the done item that makes 81, one more than the summary tells. The done one is put first
  // in the input, so it could only drop out by being ranked behind the open ones.
  const open = Array.from({ length: 80 }, (_, n) => sampleItem({ id: `M-${n}` }))
  const summary = buildVisionStateSummary([sampleItem({ id: 'done', status: 'done' }), ...open], [project])
  expect(summary).not.toContain('[done]')
  expect(summary.split('\n').at(-1)).toBe('(전체 81건 중 80건만 표시 — 활성 우선)')
})

test('the roadmap goes along with the first question only', () => {
  const roadmap = { items: [sampleItem()], projects: [project] }
  const question = { role: 'user', content: '상태는?' } as const
  // An answer that failed, with no text and with fields that only the dialog needs.
  const answer = { role: 'assistant', content: '', provider: 'ollama', error: 'refused' } as const
  expect(conciergeRequest([question], roadmap).system).toContain('[M-1] 검색 속도')
  // Two more messages stand in the conversation, so the roadmap is left out of the system text.
  // The context is still added at its end after a blank line, and the messages are cut down to
  // role and content.
  const later = conciergeRequest([question, answer, question], roadmap, '맥락')
  expect(later.system).not.toContain('[M-1]')
  expect(later.system).toMatch(/\n\n맥락$/)
  expect(later.messages).toEqual([question, { role: 'assistant', content: '' }, question])
})

test('the briefing prompt holds the day’s progress, or says that there was none', () => {
  const at = new Date().toISOString()
  // Two reports of this moment, so both fall within the last 24 hours and give "20% → 50%". The
  // sample item used afterwards brings no such change.
  const updates = [20, 50].map((progress) => ({ at, by: 'me', delta: '', progress }))
  expect(buildVisionBriefingPrompt([sampleItem({ updates })], [])).toContain('🌅 어제 진행\n- [M-1] 검색 속도: 20% → 50%\n\n')
  expect(buildVisionBriefingPrompt([sampleItem()], [])).toContain('🌅 어제 진행\n- (변경 없음)\n\n')
})
