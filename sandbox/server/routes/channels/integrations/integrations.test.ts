import { createHmac } from 'node:crypto'
import { createServer, type IncomingMessage, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { controlSandbox, type SandboxControl } from '../../../control'
import { type Sandbox, startSandbox } from '../../../start'
import { smallCompany } from '../../../testing/small-company'
import { nextRunAfter } from './feed-schedule'

type Person = Awaited<ReturnType<SandboxControl['actAs']>>

let sandbox: Sandbox
let outsider: Server
/** What the outside system was asked, and what it answers. */
let asked: { request: IncomingMessage; body: string }[]
let answer: { status: number; body?: unknown }
let ara: Person
let bom: Person

const address = () => `https://somebody.example:${(outsider.address() as AddressInfo).port}`

beforeEach(async () => {
  asked = []
  answer = { status: 200 }
  outsider = createServer(async (request, response) => {
    asked.push({ request, body: await text(request) })
    response.writeHead(answer.status).end(JSON.stringify(answer.body))
  })
  await new Promise<void>((resolve) => outsider.listen(0, '127.0.0.1', resolve))
  const company = smallCompany()
  for (const person of company.people) person.firstRoles = person.tag === 'ara' ? ['super-admin'] : []
  sandbox = await startSandbox({ port: 0, company: () => company })
  const control = controlSandbox(sandbox.address)
  ara = await control.actAs('ara')
  bom = await control.actAs('bom')
})
afterEach(async () => {
  await sandbox.stop()
  outsider.close()
})

const write = (body: string) => bom.ask('POST', '/messages', { channel: 'open', body })

async function addWebhook(fields: object = {}) {
  const hook = { name: 'hook', channel_slug: 'open', target_url: `${address()}/hook`, trigger_words: [], exclude_msg_types: [], ...fields }
  const { status } = await ara.ask('POST', '/outgoing-webhooks', hook)
  return status
}
const webhook = async () => (await ara.ask('GET', '/outgoing-webhooks')).body.webhooks[0]

it('reports messages with a trigger word, signed so that the receiver can check them', async () => {
  await addWebhook({ trigger_words: ['배포', 'Deploy'] })
  await write('점심 드셨나요?')
  await write('deploy 끝났습니다')
  await vi.waitFor(async () => expect((await webhook()).last_status).toBe(200))

  expect(asked).toHaveLength(1)
  const { request, body } = asked[0] ?? expect.fail()
  expect(JSON.parse(body)).toMatchObject({ channel: { slug: 'open' }, message: { sender: 'bom', body: 'deploy 끝났습니다' } })
  const signed = createHmac('sha256', (await webhook()).signing_secret).update(`${request.headers['x-parlora-timestamp']}.${body}`)
  expect(request.headers['x-parlora-signature']).toBe(`sha256=${signed.digest('hex')}`)
})

it('stops reporting to a receiver that keeps failing, until somebody resumes it', async () => {
  answer = { status: 302 }
  await addWebhook()
  for (let times = 0; times < 21; times++) {
    await write(`${times}`)
    await vi.waitFor(async () => expect((await webhook()).consecutive_failures).toBe(Math.min(times + 1, 20)))
  }
  expect(asked).toHaveLength(20)
  expect(await webhook()).toMatchObject({ active: false, last_status: 302 })
  await ara.ask('PATCH', `/outgoing-webhooks/${(await webhook())._id}`, { active: true })
  expect(await webhook()).toMatchObject({ active: true, consecutive_failures: 0 })
})

it.each([
  'http://somebody.example/hook',
  'https://127.1/hook',
  'https://[::ffff:10.0.0.1]/hook',
  'https://localhost/hook',
  'somebody.example',
])('does not call %s', async (target_url) => {
  expect(await addWebhook({ target_url })).toBe(400)
})

it('lets nobody but administrators arrange it', async () => {
  for (const path of ['/outgoing-webhooks', '/channel-feeds']) expect((await bom.ask('GET', path)).status).toBe(403)
})

it('posts the entries of a feed, again when they change, and takes back what was withdrawn', async () => {
  const feed = {
    ...{ name: '주문 봇', channel_slug: 'open', base_url: address(), feed_path: '/v1/feed', api_key: 'secret' },
    ...{ schedule_kind: 'interval', interval_minutes: 30, repost_on_update: true },
  }
  const { body } = await ara.ask('POST', '/channel-feeds', feed)
  const { _id: id } = body.integration
  expect(body.integration).toMatchObject({ has_api_key: true, last_status: null })
  expect(JSON.stringify(body)).not.toContain('secret')

  const entry = (day: number, more: object = {}) => ({ id: 'a', updated_at: `2026-03-0${day}T00:00:00.000Z`, title: `${day}일`, ...more })
  const run = async (...entries: object[]) => {
    answer = { status: 200, body: { entries } }
    const result = (await ara.ask('POST', `/channel-feeds/${id}/run`)).body
    return [result.status, result.posted, result.recalled]
  }
  expect(await run(entry(1))).toEqual(['ok', 1, 0])
  expect(await run(entry(1))).toEqual(['unchanged', 0, 0])
  expect(await run(entry(2))).toEqual(['ok', 1, 0])
  expect(await run(entry(3, { deleted: true }))).toEqual(['ok', 0, 1])
  answer = { status: 500 }
  await ara.ask('POST', `/channel-feeds/${id}/run`)

  expect(asked.map(({ request }) => request.headers.authorization)).toContain('Bearer secret')
  expect(asked.at(-1)?.request.url).toBe('/v1/feed?since=2026-03-03T00%3A00%3A00.000Z')
  const { messages } = (await bom.ask('GET', '/channels/open/messages?limit=2')).body
  expect(messages).toMatchObject([
    { title: null, deleted_at: expect.any(String) },
    { title: '1일', sender: { display_name: '주문 봇' } },
  ])
  const { runs } = (await ara.ask('GET', `/channel-feeds/${id}/runs`)).body
  expect(runs.map((one: { status: string }) => one.status)).toEqual(['error', 'ok', 'ok', 'unchanged', 'ok'])
  expect((await ara.ask('GET', '/channel-feeds')).body.integrations[0]).toMatchObject({ last_status: 'error', consecutive_failures: 1 })
})

it.each([
  ['2026-03-05T01:00:00Z', '2026-03-05T09:30:00Z'],
  ['2026-03-05T09:30:00Z', '2026-03-06T00:00:00Z'],
])('runs next after %s at %s, by the clocks of Seoul', (now, next) => {
  const time = nextRunAfter(Date.parse(now), { schedule_kind: 'daily', daily_times: ['9:00', '18:30'] })
  expect(new Date(time)).toEqual(new Date(next))
})
