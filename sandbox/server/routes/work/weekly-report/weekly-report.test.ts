/*
 * Runs the device flow against a started sandbox and checks what a summary may read at each stage.
 * One person goes through a refused, an expired and an allowed code in turn, and the private
 * repository opens only after the last.
 */
import { expect, onTestFinished, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { standInNotice } from '../../../model/rule'
import { startSandbox } from '../../../start'

async function start() {
  // Port 0 lets the system pick a free port, and the sandbox stops when the test ends, passed or
  // failed.
  const sandbox = await startSandbox({ port: 0 })
  onTestFinished(sandbox.stop)
  const control = controlSandbox(sandbox.address)
  const harin = await control.actAs('harin.park')
  const post = async (path: string, body?: unknown) => (await harin.ask('POST', `/weekly-report/${path}`, body)).body
  async function beginFlow() {
    const { device_code, user_code, verification_uri } = await post('github/device-code')
    return {
      poll: () => post('github/device-poll', { device_code }),
      // Posts the form as the page's own buttons would, without the session of harin.park.
      answer: (answer: string) => fetch(verification_uri, { method: 'POST', body: new URLSearchParams({ code: user_code, answer }) }),
    }
  }
  return { control, post, beginFlow }
}

test('a private repository is read only after the code was allowed, not after a refused or expired one', async () => {
  const { control, post, beginFlow } = await start()
  const week = { from: '2026-03-02T00:00:00.000Z', to: '2026-03-08T23:59:59.999Z' }
  const summarize = () =>
    post('summarize', { ...week, github_urls: ['https://github.com.example/brevant/player'], github_author: 'doyun-lee' })

  const refused = await beginFlow()
  expect(await refused.poll()).toEqual({ status: 'pending' })
  // This poll follows the first at once, well inside the two seconds. The refusal below still
  // comes through, as an answer is looked at before the pace.
  expect(await refused.poll()).toEqual({ status: 'slow_down' })
  await refused.answer('deny')
  expect(await refused.poll()).toMatchObject({ status: 'error', error: expect.stringContaining('거부') })

  const expired = await beginFlow()
  // One minute past the 15 that a code lives.
  await control.advanceClock(16 * 60_000)
  expect((await expired.answer('allow')).status).toBe(400)
  expect(await expired.poll()).toMatchObject({ status: 'error', error: expect.stringContaining('만료') })
  // No login exists yet, so the private player repository yields a warning and no changes.
  expect(await summarize()).toMatchObject({ draft: { done: [], notes: [] }, warnings: [expect.stringContaining('player')] })

  const allowed = await beginFlow()
  await allowed.answer('allow')
  expect(await allowed.poll()).toEqual({ status: 'connected', login: 'harin-park' })
  // Of the three changes in player only one commit is by doyun-lee, and messages weren't asked
  // for, which gives the counts 0, 1 and 0.
  expect(await summarize()).toMatchObject({
    draft: { done: [{ text: '오프라인 캐시 용량 제한' }], notes: [{ text: standInNotice }] },
    stats: { messageCount: 0, commitCount: 1, prCount: 0 },
  })
}, 60_000)
