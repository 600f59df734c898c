import { EventEmitter } from 'node:events'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { controlSandbox, type SandboxControl } from '../../server/control'
import { createReleases } from '../../server/releases/releases'
import { type Sandbox, startSandbox } from '../../server/start'
import { smallCompany } from '../../server/testing/small-company'
import type { Told } from '../wire'
import { createInstallation, type Installation } from './installation'

let sandbox: Sandbox
let control: SandboxControl
let installation: Installation

beforeEach(async () => {
  sandbox = await startSandbox({ port: 0, company: smallCompany })
  control = controlSandbox(sandbox.address)
  await control.setSingleSignOn(false)
  installation = createInstallation(sandbox.address, createReleases(undefined))
})
afterEach(async () => {
  installation.stop()
  await sandbox.stop()
})

/** A window of the installation in which somebody has signed in and is connected. */
async function windowOf(userTag: string) {
  const told: Told[] = []
  const link = Object.assign(new EventEmitter(), { close: () => {}, send: (text: string) => told.push(JSON.parse(text)) })
  installation.openWindow(link, '#app-window')

  let calls = 0
  async function call(member: string, ...args: unknown[]) {
    const id = ++calls
    link.emit('message', JSON.stringify({ id, member, args }))
    const answer = await vi.waitUntil(() => told.find((answer) => 'id' in answer && answer.id === id))
    if ('failure' in answer) throw new Error(answer.failure)
    return 'result' in answer ? answer.result : undefined
  }
  /** Settles when the server has greeted the installation again. */
  async function reconnect(): Promise<void> {
    const greetings = () =>
      told.filter((event) => 'event' in event && event.event === 'frame' && JSON.stringify(event).includes('welcome')).length
    const before = greetings()
    await call('session.reconnect')
    await vi.waitUntil(() => greetings() > before, { timeout: 5000 })
  }
  await call('session.registerDevice', { user_tag: userTag, server_url: sandbox.address })
  await reconnect()
  return { call, reconnect }
}

const bodiesIn = (messages: unknown) => (Array.isArray(messages) ? messages.map((message) => message.body) : [])

test('a message from the offline queue arrives once, also when the first answer to it is lost', async () => {
  const [window, ara] = [await windowOf('bom'), await control.actAs('ara')]
  const network = await control.takeNetwork('bom')
  expect(await window.call('messages.queueMessage', { channel: 'open', body: '지하철 안에서' })).toEqual({ queued: true, queued_count: 1 })
  await control.cutAnswer('POST /api/v1/messages', { times: 1 })
  await network.giveBack()
  await window.reconnect()
  expect(await window.call('messages.outboxCount')).toBe(1)
  await window.reconnect()
  expect(await window.call('messages.outboxCount')).toBe(0)
  const { body } = await ara.ask('GET', '/channels/open/messages')
  expect(bodiesIn(body.messages).filter((text) => text === '지하철 안에서')).toHaveLength(1)
})

test('after a long absence the cache has no gap', async () => {
  const [window, ara] = [await windowOf('bom'), await control.actAs('ara')]
  await window.call('messages.hydrateChannelHistory', 'open', { limit: 3 })
  const network = await control.takeNetwork('bom')
  const missed = Array.from({ length: 210 }, (_, index) => `${index}`)
  for (const body of missed) await ara.ask('POST', '/messages', { channel: 'open', body })
  await network.giveBack()
  await window.reconnect()
  const messages = await window.call('messages.fetchMessages', { channel: 'open', ascending: true, limit: 500 })
  expect(bodiesIn(messages).slice(-missed.length)).toEqual(missed)
})

test('a plugin reaches no file through its database', async () => {
  const window = await windowOf('bom')
  await window.call('plugin.storage.sqlExec', 'notes', 'create table note (text)')
  await window.call('plugin.storage.sqlRun', 'notes', 'insert into note values (?)', ['attach'])
  expect(await window.call('plugin.storage.sqlQuery', 'notes', 'select * from note')).toEqual([{ text: 'attach' }])
  await expect(window.call('plugin.storage.sqlQuery', 'other', 'select * from note')).rejects.toThrow('no such table')
  await expect(window.call('plugin.storage.sqlExec', 'notes', "AtTaCh 'x.db' as x")).rejects.toThrow('not allowed')
})
