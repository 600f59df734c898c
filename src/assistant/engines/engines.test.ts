import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { type ApiMembers, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { chooseAiEngine, probeAiEngines, runAiChat } from './engines'
import { checkWebllmModel, loadWebLlmModel, webllmModelId } from './on-device-model'

// A wish counts only if that engine is available. In the second row webllm is wished for but
// missing, so the server answers.
test.each([
  [{ server: true, webllm: true }, 'webllm', 'webllm'],
  [{ server: true, webllm: false }, 'webllm', 'server'],
  [{ server: false, webllm: true }, 'server', 'webllm'],
  [{ server: true, webllm: true }, undefined, 'server'],
  [{ server: false, webllm: false }, 'server', 'none'],
] as const)('of %o with the wish for %s, %s answers', (availability, preference, expected) => {
  expect(chooseAiEngine(availability, preference)).toBe(expected)
})

const fails = async () => {
  throw new Error('끊김')
}

// A missing enabled counts as on, as in the first row; only false switches the gateway off. The
// device needs both available and gpu.
test.each<[string, ApiMembers, { server: boolean; webllm: boolean }]>([
  [
    'both can answer',
    { ai: { health: async () => ({ ok: true }) }, webllm: { available: async () => ({ available: true, gpu: true }) } },
    { server: true, webllm: true },
  ],
  [
    'the gateway is switched off, and there is no GPU',
    { ai: { health: async () => ({ ok: true, enabled: false }) }, webllm: { available: async () => ({ available: true, gpu: false }) } },
    { server: false, webllm: false },
  ],
  ['the host knows neither', {}, { server: false, webllm: false }],
  ['both questions fail', { ai: { health: fails }, webllm: { available: fails } }, { server: false, webllm: false }],
])('the probe finds that %s', async (_, members, expected) => {
  standInApi(members)
  expect(await probeAiEngines()).toEqual(expected)
})

describe('the model on the device', () => {
  const ready = { phase: 'ready', model: webllmModelId }
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  test('loads with its progress, though a question about it fails, and then gets the conversation as one text', async () => {
    // The first state answers the check before loading, the others the polls at 500, 1000, 1500
    // and 2000 ms. Undefined makes that question fail, and its poll is skipped.
    const states = [{ phase: 'idle' }, { phase: 'loading' }, undefined, { phase: 'loading', progress: 0.426, text: '3/7' }, ready]
    const generate = vi.fn(async () => ({ ok: true }))
    const status = async () => states.shift() ?? fails()
    // The load ends at 1900 ms, between two polls, so the wait begun at 1500 still leads to a last
    // poll that finds the model ready.
    standInApi({ webllm: { status, generate, preload: async () => new Promise((end) => setTimeout(end, 1900, { ok: true })) } })
    const progress = vi.fn()
    const answer = runAiChat(
      'webllm',
      '지시',
      [
        { role: 'user', content: '하나' },
        { role: 'assistant', content: '답' },
        { role: 'user', content: '둘' },
      ],
      progress,
    )
    await vi.advanceTimersByTimeAsync(2000)
    expect(await answer).toBe('')
    // Four polls give three calls, since the failed one reports nothing. 0.426 is rounded to 43
    // percent, and a state without progress counts as 0.
    expect(progress.mock.calls).toEqual([
      ['모델 준비 중…', 0],
      ['3/7', 43],
      ['모델 준비 중…', 0],
    ])
    const user = '[사용자] 하나\n\n[비서] 답\n\n[사용자] 둘\n\n[비서] '
    expect(generate).toHaveBeenCalledWith({ modelId: webllmModelId, system: '지시', user, maxTokens: 1024 })
  })

  // In the last row the load never settles, so the failure can only come from the polled phase; in
  // the others it comes from the load itself.
  test.each<[string, ApiMembers['webllm'], string]>([
    ['an older host', undefined, 'WebLLM 사용 불가 (preload 미적용)'],
    ['a refused load', { status: async () => ({}), preload: async () => ({ ok: false }) }, 'WebLLM 모델 로드 실패'],
    ['a load that throws', { status: async () => ({}), preload: fails }, '끊김'],
    ['a state of error', { status: async () => ({ phase: 'error' }), preload: () => new Promise(() => {}) }, 'WebLLM 로드 실패'],
  ])('%s ends the question with "%s"', async (_, webllm, text) => {
    standInApi({ webllm })
    // Attached before time moves on, or the rejection would arrive with nothing to handle it.
    const failure = expect(loadWebLlmModel()).rejects.toThrow(text)
    await vi.advanceTimersByTimeAsync(500)
    await failure
  })

  // Ready with another model is not ready. A failed question about the files gives undefined, not
  // false, which would claim that they are missing.
  test.each([
    ['loaded', { status: async () => ready }, { ready: true, cached: true }],
    ['only stored', { status: async () => ({ ...ready, model: 'other' }), cached: async () => true }, { ready: false, cached: true }],
    ['of unknown whereabouts', { status: async () => ({}), cached: fails }, { ready: false, cached: undefined }],
  ])('is known to be %s', async (_, webllm, expected) => {
    standInApi({ webllm })
    expect(await checkWebllmModel()).toEqual(expected)
  })
})

// An empty answer is a success, while an empty error gets the general text. "none" throws before
// chat is called.
test.each([
  ['server', { ok: true }, ''],
  ['server', { ok: false, error: '' }, 'AI 응답 실패'],
  ['server', { ok: false, error: '한도 초과' }, '한도 초과'],
  ['none', undefined, 'AI 사용 불가 — WebGPU 미지원이거나 서버 AI 게이트웨이가 설정되지 않았습니다.'],
] as const)('the engine %s with the answer %o gives "%s"', async (engine, answer, expected) => {
  standInApi({ ai: { chat: async () => answer } })
  const text = await runAiChat(engine, '', [{ role: 'user', content: '질문' }]).catch((failure) => failure.message)
  expect(text).toBe(expected)
})
