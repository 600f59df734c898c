import { beforeEach, expect, test, vi } from 'vitest'
import { readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { type ApiMembers, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { mailAiEngineKey, type UsableAiEngine } from '../engines/engines'
import { webllmModelId } from '../engines/on-device-model'
import { type AskingConversation, createChatSession, questionKey } from './chat-session'

const chat = vi.fn()
const isLoaded = { phase: 'ready', model: webllmModelId }

/** A panel that shows the conversation "a", with both engines at hand. */
async function openPanel(engine: UsableAiEngine = 'server', webllm: ApiMembers['webllm'] = {}) {
  // Has to be stored before the probe, which reads the preference when it picks the engine.
  writeLocal(mailAiEngineKey, engine)
  standInApi({
    ai: { health: async () => ({ ok: true }), chat },
    webllm: { available: async () => ({ available: true, gpu: true }), ...webllm },
  })
  const session = createChatSession()
  // Until this is done the engine is "none", and ask returns without a trace.
  await session.probe()
  // The model check compares the asking key with the one shown; without this, a question to the
  // model on the device would be dropped.
  session.show('a')
  return session
}

const about = (key: string): AskingConversation => ({ key, buildSystem: () => `about ${key}` })
/**
 * Gives undefined, not an empty list, for a conversation to which nothing was ever appended.
 */
const said = (session: Awaited<ReturnType<typeof openPanel>>, key: string) =>
  session.getState().histories[key]?.map(({ content }) => content)

beforeEach(() => {
  chat.mockReset()
  chat.mockImplementation(async () => ({ ok: true, text: '답' }))
})

test('a late answer goes to the conversation that asked', async () => {
  const session = await openPanel()
  let answer = (_: object) => {}
  chat.mockReturnValueOnce(new Promise<object>((resolve) => (answer = resolve)))
  // Not awaited, so that the question stays in flight while the user goes elsewhere. The spaces
  // around it are trimmed before it is kept.
  const asking = session.ask(' 첫 질문 ', about('a'))
  session.show('b')
  writeDraft(questionKey('a'), '다른 이야기')
  writeDraft(questionKey('b'), '다음 질문')
  // Refused, because one question at a time holds for the whole panel and "a" is still waiting.
  await session.ask('다음 질문', about('b'))
  answer({ ok: true, text: '늦은 답' })
  await asking
  expect(said(session, 'a')).toEqual(['첫 질문', '늦은 답'])
  expect(said(session, 'b')).toBeUndefined()
  // A question being typed belongs to its conversation, and ends only when it is asked itself.
  expect([readDraft(questionKey('a')), readDraft(questionKey('b'))]).toEqual(['다른 이야기', '다음 질문'])
  await session.ask('다음 질문', about('b'))
  expect([readDraft(questionKey('a')), readDraft(questionKey('b'))]).toEqual(['다른 이야기', undefined])

  // Asked in "a" while "b" is on screen, which the server's engine doesn't mind. All three turns
  // of "a" are sent, the new question last.
  await session.ask('둘', about('a'))
  const messages = ['첫 질문', '늦은 답', '둘'].map((content, place) => ({ role: place === 1 ? 'assistant' : 'user', content }))
  expect(chat).toHaveBeenLastCalledWith({ system: 'about a', messages, max_tokens: 1024 })
})

test('a typed question that could not be asked can be tried again', async () => {
  const session = await openPanel()
  writeDraft(questionKey('a'), '납기는?')
  // Fails before the engine is called, hence 0 calls of chat. The draft ended when the question
  // was appended, and is written back because nothing else was typed meanwhile.
  await session.ask('납기는?', { key: 'a', buildSystem: () => Promise.reject(new Error('끊김')) })
  expect([chat.mock.calls.length, said(session, 'a')]).toEqual([0, ['납기는?', '⚠️ 끊김']])
  expect(readDraft(questionKey('a'))).toBe('납기는?')
})

// Only a text that isn't empty ends the matter. Undefined and a rejection both go on to
// buildSystem and chat, so buildCalls is 1 for them.
test.each([
  ['its text', async () => '대리 답', '대리 답', 0],
  ['nothing', async () => undefined, '답', 1],
  ['a failure', () => Promise.reject(new Error('끊김')), '답', 1],
])('an agent that gives %s leaves the rest to the engine', async (_, askOverride, answer, buildCalls) => {
  const session = await openPanel()
  const buildSystem = vi.fn(() => '')
  await session.ask('질문', { key: 'a', buildSystem, askOverride })
  expect([said(session, 'a'), buildSystem.mock.calls.length]).toEqual([['질문', answer], buildCalls])
})

// An empty success gets a text of its own in ask. A refusal makes runAiChat throw, and ask puts
// the mark before the message.
test.each([
  [{ ok: true, text: '' }, '(빈 응답)'],
  [{ ok: false, error: '한도 초과' }, '⚠️ 한도 초과'],
])('the answer %o is shown as "%s"', async (answer, line) => {
  const session = await openPanel()
  chat.mockResolvedValueOnce(answer)
  await session.ask('질문', about('a'))
  expect(said(session, 'a')).toEqual(['질문', line])
})

test('the model on the device is loaded only with consent, and no agent is asked in its place', async () => {
  const preload = vi.fn(async () => ({ ok: true }))
  const generate = vi.fn(async () => ({ ok: true, text: '기기의 답' }))
  const session = await openPanel('webllm', { status: async () => ({ phase: 'idle' }), cached: async () => false, preload, generate })
  const askOverride = vi.fn(async () => '대리 답')
  const conversation = { ...about('a'), askOverride }

  writeDraft(questionKey('a'), '질문')
  await session.ask('질문', conversation)
  expect(session.getState()).toMatchObject({ warning: { text: '질문', cached: false }, histories: {} })
  expect(readDraft(questionKey('a'))).toBe('질문')
  session.declineLoading()
  // Declining has cleared the warning, so no question is left to ask and nothing is loaded.
  await session.acceptLoading(conversation)
  expect(preload).not.toHaveBeenCalled()

  await session.ask('질문', conversation)
  await session.acceptLoading(conversation)
  expect([said(session, 'a'), preload.mock.calls.length, askOverride.mock.calls.length]).toEqual([['질문', '기기의 답'], 1, 0])
})

// Without the check of the shown key, the first case would raise a warning and the second would
// ask the question. Both must end with neither.
test.each([
  ['not loaded', {}],
  ['loaded', isLoaded],
])('a question is dropped when the user has left before the model was found %s', async (_, status) => {
  let answer = (_: object) => {}
  const found = new Promise<object>((resolve) => (answer = resolve))
  const session = await openPanel('webllm', { status: () => found, cached: async () => true })
  const asking = session.ask('질문', about('a'))
  session.show('b')
  answer(status)
  await asking
  expect(session.getState()).toMatchObject({ checking: false, warning: undefined, histories: {} })
})

test('only an engine that can be used is switched to, and remembered', async () => {
  // Without a GPU the probe reports webllm as unusable, so switchEngine returns before it sets the
  // engine or stores the choice.
  const session = await openPanel('server', { available: async () => ({ available: true, gpu: false }) })
  session.switchEngine('webllm')
  expect([session.getState().engine, readLocal(mailAiEngineKey)]).toEqual(['server', 'server'])
})
