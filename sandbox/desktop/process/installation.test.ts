/*
 * Tests the host's process from outside, through windows that call its members and a control that
 * disturbs the network, the server and the calls. Each test starts a sandbox of its own with a
 * small company. Most follow one pattern: take the network from "bom", let something happen
 * meanwhile, give it back and compare what the window and the server then hold.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { controlSandbox, type SandboxControl } from '../../server/control'
import { type Sandbox, startSandbox } from '../../server/start'
import { smallCompany } from '../../server/testing/small-company'
import { openHostWindow, signInOnHost, type TestWindow } from '../testing/host-window'

let sandbox: Sandbox
let control: SandboxControl

beforeEach(async () => {
  // Port 0 lets the system choose a free one, so the address is known only after the start.
  sandbox = await startSandbox({ port: 0, company: smallCompany })
  control = controlSandbox(sandbox.address)
})
afterEach(() => sandbox.stop())

const windowOf = (userTag: string) => signInOnHost(sandbox.address, userTag)

/** Settles when the window has heard that the connection is gone. */
async function takeNetwork(window: TestWindow) {
  const losses = () => window.heard('ws:state').length
  const before = losses()
  const network = await control.takeNetwork('bom')
  // Compares with the count from before, since the window may have heard other states already.
  await vi.waitUntil(() => losses() > before)
  return network
}

/**
 * Anything but a list counts as empty, so an unexpected answer fails at the comparison and not
 * here.
 */
const bodiesIn = (messages: unknown) => (Array.isArray(messages) ? messages.map((message) => message.body) : [])

test('a message from the offline queue arrives once, also when the first answer to it is lost', async () => {
  const [window, ara] = [await windowOf('bom'), await control.actAs('ara')]
  const network = await takeNetwork(window)
  expect(await window.call('messages.queueMessage', { channel: 'open', body: '지하철 안에서' })).toEqual({ queued: true, queued_count: 1 })
  // The first attempt's answer is lost, so the message stays queued and the count is still 1. The
  // second reconnect sends it again, and the server must still hold it only once.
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
  // Puts a few messages into the cache first, so that the missed ones have something to follow.
  await window.call('messages.hydrateChannelHistory', 'open', { limit: 3 })
  const network = await takeNetwork(window)
  const missed = Array.from({ length: 210 }, (_, index) => `${index}`)
  for (const body of missed) await ara.ask('POST', '/messages', { channel: 'open', body })
  await network.giveBack()
  await window.reconnect()
  const messages = await window.call('messages.fetchMessages', { channel: 'open', ascending: true, limit: 500 })
  // Comparing the last 210 in order catches a missing, doubled or misplaced message. The limit of
  // 500 leaves room for them all.
  expect(bodiesIn(messages).slice(-missed.length)).toEqual(missed)
})

test('what is queued while the queue empties, or just after, goes out too', async () => {
  const [window, ara] = [await windowOf('bom'), await control.actAs('ara')]
  const queue = (body: string) => window.call('messages.queueMessage', { channel: 'open', body })
  const newest = async (count: number) => bodiesIn((await ara.ask('GET', `/channels/open/messages?limit=${count}`)).body.messages)
  const network = await takeNetwork(window)
  await queue('하나')
  // Set up before the network returns, so that the first message from the queue cannot slip past.
  const first = await control.hold('POST /api/v1/messages', { times: 1 })
  await network.giveBack()
  // Not awaited yet, because the second message has to be queued while the first is held.
  const reconnected = window.reconnect()
  await first.caught()
  await queue('둘')
  await first.release()
  await reconnected
  // This route answers the newest first, so the later message stands in front.
  expect(await newest(2)).toEqual(['둘', '하나'])
  await queue('셋')
  // No reconnect follows this time: the message must go out by itself, and polling gives it time.
  await expect.poll(() => newest(1)).toEqual(['셋'])
})

test('a conversation of which nothing is cached catches up as well', async () => {
  const [window, ara] = [await windowOf('bom'), await control.actAs('ara')]
  // Unlike the test of the long absence, nothing is loaded for the channel beforehand.
  const network = await takeNetwork(window)
  await ara.ask('POST', '/messages', { channel: 'open', body: '없는 사이에' })
  await network.giveBack()
  await window.reconnect()
  expect(bodiesIn(await window.call('messages.fetchMessages', { channel: 'open' }))).toContain('없는 사이에')
})

test('a notice leads to the main window, not to a later one that has only a query', async () => {
  const main = await windowOf('bom')
  // Opened on the same machine and after the main window, so choosing the latest window would be
  // wrong.
  const overlay = await openHostWindow(sandbox.address, main.machine, '?capture-overlay=1')
  await overlay.call('toast.activate', { id: 'open-5', channel_slug: 'open' })
  await expect.poll(() => main.heard('message:navigate')).toHaveLength(1)
  // Checked once the main window has heard the event, so that an empty list means more than being
  // early.
  expect(overlay.heard('message:navigate')).toEqual([])
})

test("a test scripts, fails, holds and reads one person's calls, and pushes events", async () => {
  const [bom, dan] = [await windowOf('bom'), await windowOf('dan')]
  const scan = (window: TestWindow) => window.call('plugin.service', 'played', 'scan', { depth: 2 })
  // Dan's call comes first and must neither get this answer nor use it up; Bom's call then does.
  await control.host.answer('plugin:played:scan', ['camera'], { person: 'bom', times: 1 })
  await expect(scan(dan)).rejects.toThrow('이 호스트에 없는 기능입니다')
  expect(await scan(bom)).toEqual(['camera'])
  await control.host.fail('plugin:played:*', '장치가 없습니다')
  await expect(scan(bom)).rejects.toThrow('장치가 없습니다')
  // Dan's failed call is logged too. The plugin and method have moved into the name, which leaves
  // only the request as arguments.
  expect(await control.host.calls('plugin:*', 'dan')).toEqual([
    { name: 'plugin:played:scan', args: [{ depth: 2 }], person: 'dan', window: '' },
  ])

  const held = await control.host.hold('plugin.permissions.grant')
  const granting = bom.call('plugin.permissions.grant', 'notes', '1', [])
  await held.caught()
  // The empty list shows that the held grant has not been carried out, and that other calls still
  // pass meanwhile.
  expect(await bom.call('plugin.permissions.list')).toEqual([])
  await held.release()
  expect(await granting).toMatchObject({ plugin_id: 'notes' })

  await control.host.push('ssh.onData', 'for bom', 'bom')
  await control.host.push('ssh.onData', 'for all')
  // A push with a person's tag reaches that person alone, one without reaches both.
  await expect.poll(() => [bom.heard('ssh.onData'), dan.heard('ssh.onData')]).toEqual([['for bom', 'for all'], ['for all']])
})

test('a plugin reaches no file through its database', async () => {
  const window = await windowOf('bom')
  await window.call('plugin.storage.sqlExec', 'notes', 'create table note (text)')
  // The word as a stored value must pass; only the statement further down is refused, whatever its
  // capitals.
  await window.call('plugin.storage.sqlRun', 'notes', 'insert into note values (?)', ['attach'])
  expect(await window.call('plugin.storage.sqlQuery', 'notes', 'select * from note')).toEqual([{ text: 'attach' }])
  // Each plugin has its own database, so the table made for "notes" does not exist here.
  await expect(window.call('plugin.storage.sqlQuery', 'other', 'select * from note')).rejects.toThrow('no such table')
  await expect(window.call('plugin.storage.sqlExec', 'notes', "AtTaCh 'x.db' as x")).rejects.toThrow('not allowed')
})
