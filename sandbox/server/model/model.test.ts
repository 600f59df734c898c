/*
 * Tests the model that stands in for a real one, through its doors: the gateway, the server's own
 * thread replies and a separate local server. Answers come from rules over the prompt unless a
 * test has planned one with `planAnswer`, and plans live in the sandbox, which is new for each
 * test. Switches are turned through `control`, requests are made as ara or by plain `fetch`.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { replyInstructions, summaryInstructions } from '~/messaging/thread-ai/prompts'
import { controlSandbox, type SandboxControl } from '../control'
import { type Sandbox, startSandbox } from '../start'
import { smallCompany } from '../testing/small-company'
import { standInNotice } from './rule'
import { localServerAddress, planAnswer, readPrompts, setGateway } from './switches'

let sandbox: Sandbox
let control: SandboxControl
let ara: Awaited<ReturnType<SandboxControl['actAs']>>

beforeEach(async () => {
  sandbox = await startSandbox({ port: 0, company: smallCompany })
  control = controlSandbox(sandbox.address)
  ara = await control.actAs('ara')
})
afterEach(() => sandbox.stop())

const thread = '[원본 요청] 봄: 사다리가 필요해요\n[답글] 단: 창고에 있어요'
/**
 * Returns the body without looking at the status, so tests can compare answers and errors alike.
 */
const chat = async (content: string, system = '') =>
  (await ara.ask('POST', '/ai/chat', { system, messages: [{ role: 'user', content }] })).body

describe('the gateway', () => {
  test.each([
    ['a summary', summaryInstructions, '(1) 봄: 사다리가 필요해요\n(2)\n- 단: 창고에 있어요'],
    ['a reply', replyInstructions, '봄 님, "사다리가 필요해요" 건 확인했습니다.\n지금까지 답글 1개'],
    ['a prompt that no rule knows', '시를 쓰세요.', '규칙이 없습니다'],
  ])('answers %s from what it was sent, and says that it is no model', async (_, system, expected) => {
    const { text } = await chat(thread, system)
    expect(text).toContain(expected)
    // The notice has to be the last line, so a rule's text may not be followed by anything else.
    expect(text.split('\n').at(-1)).toBe(standInNotice)
  })

  test('tells anybody whether it is switched on, and answers nothing when it is off', async () => {
    // Asked by plain `fetch` without a token, so this address has to answer people who are not
    // signed in.
    const health = async () => (await fetch(`${sandbox.address}/api/v1/ai/health`)).json()
    expect(await health()).toEqual({ ok: true, enabled: true })
    await control.turn(setGateway, { enabled: false })
    expect(await health()).toEqual({ ok: true, enabled: false })
    expect(await chat('안녕')).toEqual({ error: expect.stringContaining('게이트웨이') })
  })
})

describe('a planned answer', () => {
  test('is used once, in its turn, and only at its door', async () => {
    // The plan for `server` comes first but is passed over by all three chats and is still there
    // for the thread reply at the end. The empty text is a plan like any other and must not be
    // taken for a missing one; the third chat finds no plan left and falls back to the rules.
    await control.turn(planAnswer, { door: 'server', text: '초안' })
    await control.turn(planAnswer, { text: '' })
    await control.turn(planAnswer, { error: '과부하' })

    expect(await chat('하나')).toMatchObject({ ok: true, text: '' })
    expect(await chat('둘')).toEqual({ ok: false, error: '과부하' })
    expect((await chat('셋')).text).toContain(standInNotice)
    expect((await ara.ask('POST', '/threads/open-1/ai-reply', {})).body.text).toBe('초안')
  })

  test('waits for its time, while the prompt can be read', async () => {
    // The delay runs on the sandbox's clock, so no real minute has to pass. As no text is planned,
    // the late answer still comes from the rules.
    await control.turn(planAnswer, { delayMs: 60_000 })
    const answered = vi.fn()
    const late = ara.ask('POST', '/threads/open-1/ai-reply', { prompt: '정중하게' }).then(({ body }) => answered(body.text))
    // Waiting for the prompt makes sure that this request has taken the plan. Otherwise the chat
    // below could take it and hang, or the clock could move on before the delay has begun.
    await vi.waitFor(async () => expect(await control.turn(readPrompts)).toMatchObject([{ door: 'server' }]))
    await chat('다른 질문')
    expect(answered).not.toHaveBeenCalled()

    await control.advanceClock(60_000)
    await late
    expect(answered).toHaveBeenCalledWith(expect.stringMatching(/"open 1" 건.*정중하게/s))
  })
})

describe('the local model server', () => {
  let address: string
  // Runs after the outer `beforeEach`, as it needs that test's sandbox: each world has a local
  // server with an address of its own.
  beforeEach(async () => {
    address = await control.turn(localServerAddress)
  })

  const messages = [
    { role: 'system', content: summaryInstructions },
    { role: 'user', content: thread },
  ]
  // `more` is spread last, so a test can replace the model's name as well as add `stream`.
  const ask = (more: object) =>
    fetch(`${address}/api/chat`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ model: 'sandbox:latest', messages, ...more }),
    })

  test('lets a page of another origin in, and lists its model', async () => {
    const preflight = await fetch(`${address}/api/chat`, { method: 'OPTIONS' })
    expect(preflight.status).toBe(204)
    expect(preflight.headers.get('access-control-allow-headers')).toBe('content-type')
    expect(await (await fetch(`${address}/api/tags`)).json()).toMatchObject({ models: [{ name: 'sandbox:latest' }] })
  })

  test('streams the same text in lines that it otherwise gives whole', async () => {
    const whole = await (await ask({ stream: false })).json()
    expect(whole).toMatchObject({ done: true, message: { role: 'assistant', content: expect.stringContaining('(1) 봄') } })

    const lines = (await (await ask({})).text()).trimEnd().split('\n')
    const pieces = lines.map((line) => JSON.parse(line))
    // At least three lines: a single word and the closing empty piece would make two and prove no
    // streaming.
    expect(pieces.length).toBeGreaterThan(2)
    expect(pieces.map(({ message }) => message.content).join('')).toBe(whole.message.content)
    // The first piece marked as done must also be the last, since a client may stop reading there.
    expect(pieces.findIndex(({ done }) => done)).toBe(pieces.length - 1)
  })

  // "sandbox" without a tag stands for "sandbox:latest", so it is found and meets the planned
  // error. The unknown name is turned away with 404 before the plan is touched.
  test.each([
    ['gemma2:2b', 404, "model 'gemma2:2b' not found"],
    ['sandbox', 500, '메모리 부족'],
  ])('fails for the model %s in a way that the page may read', async (model, status, error) => {
    await control.turn(planAnswer, { error: '메모리 부족' })
    const answer = await ask({ model })
    expect([answer.status, await answer.json()]).toEqual([status, { error }])
    // Errors need the header as well: without it a browser would hide the status and the text from
    // the page.
    expect(answer.headers.get('access-control-allow-origin')).toBe('*')
  })

  test('ends with its world', async () => {
    await control.reset()
    // Tried repeatedly, because the old server may still be closing when the reset has been
    // answered.
    await vi.waitFor(() => expect(fetch(`${address}/api/tags`)).rejects.toThrow())
  })
})
