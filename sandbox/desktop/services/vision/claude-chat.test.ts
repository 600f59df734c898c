/*
 * Calls the chat service through a signed-in host window of a running sandbox and checks where
 * each question ends up. A small local HTTP server plays the foreign gateway and records the
 * request headers, which shows whether the token went along.
 */
import { createServer, type IncomingHttpHeaders } from 'node:http'
import { expect, onTestFinished, test } from 'vitest'
import { startSandbox } from '../../../server/start'
import { smallCompany } from '../../../server/testing/small-company'
import { signInOnHost } from '../../testing/host-window'

/** Another gateway, with the headers that it got. */
async function otherGateway() {
  // The array is filled while requests come in, so a test has to read it after its call has been
  // answered.
  const heard: IncomingHttpHeaders[] = []
  const server = createServer((request, response) => {
    heard.push(request.headers)
    response.setHeader('content-type', 'application/json').end('{"ok":true,"text":"다른 곳"}')
  })
  // Port 0 lets the system pick a free port, which is known only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close())
  const address = server.address()
  return { heard, address: `http://127.0.0.1:${typeof address === 'object' && address?.port}/` }
}

test("the token goes to the user's own server only", async () => {
  const sandbox = await startSandbox({ port: 0, company: smallCompany })
  onTestFinished(sandbox.stop)
  const window = await signInOnHost(sandbox.address, 'ara')
  const question = { model: 'sonnet', system: '', messages: [{ role: 'user', content: '질문' }], max_tokens: 2048 }
  const chat = (endpoint?: string) => window.call('plugin.service', 'vision', 'ai.claude-chat', { ...question, endpoint })

  const own = { ok: true, text: expect.stringContaining('규칙이 없습니다') }
  // The trailing slash makes no difference, because origins are compared and not whole addresses.
  expect([await chat(), await chat(`${sandbox.address}/`)]).toMatchObject([own, own])

  const { heard, address } = await otherGateway()
  expect(await chat(address)).toMatchObject({ ok: true, text: '다른 곳' })
  // One entry that is undefined shows two things: the gateway was reached exactly once, and the
  // header was absent.
  expect(heard.map((headers) => headers['x-client-token'])).toEqual([undefined])

  expect(await chat('https://gateway.example')).toMatchObject({ ok: false, error: expect.stringContaining('이 컴퓨터 밖') })
})
