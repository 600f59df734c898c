import { randomUUID } from 'node:crypto'
import { once } from 'node:events'
import { vi } from 'vitest'
import { WebSocket } from 'ws'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { controlSandbox } from '../../server/control'
import type { Told } from '../wire'

const patience = { timeout: 10_000, interval: 5 }

export type TestWindow = Awaited<ReturnType<typeof openHostWindow>>

/** A window of the desktop application without a browser. Windows that name the same machine share an installation. */
export async function openHostWindow(address: string, machine: string, queryAndHash = '') {
  const told: Told[] = []
  const link = new WebSocket(`${address.replace('http', 'ws')}/desktop/link?${new URLSearchParams({ window: queryAndHash })}`, {
    origin: address,
    headers: { cookie: `desktop=${machine}` },
  })
  link.on('message', (data) => told.push(JSON.parse(String(data))))
  await once(link, 'open')

  let lastId = 0
  /** Calls a member in the host's process, like "skills.list". */
  async function call(member: string, ...args: unknown[]) {
    const id = ++lastId
    link.send(JSON.stringify({ id, member, args }))
    const answer = await vi.waitUntil(() => told.find((answer) => 'id' in answer && answer.id === id), patience)
    if ('failure' in answer) throw new Error(answer.failure)
    return 'result' in answer ? answer.result : undefined
  }

  /** The payloads of an event so far, the oldest first. */
  const heard = (event: string) => told.flatMap((news) => ('event' in news && news.event === event ? [news.payload] : []))

  /** Does what makes the installation connect, and settles when the server has greeted it. */
  async function connectBy(member: string, ...args: unknown[]): Promise<void> {
    const greetings = () => heard('frame').filter((frame) => fieldsOf(frame).type === 'welcome').length
    const before = greetings()
    await call(member, ...args)
    await vi.waitUntil(() => greetings() > before, patience)
  }

  return { machine, call, heard, connectBy, reconnect: () => connectBy('session.reconnect') }
}

/** The main window of a new installation, in which somebody is signed in and connected. */
export async function signInOnHost(address: string, userTag: string): Promise<TestWindow> {
  await controlSandbox(address).setSingleSignOn(false)
  const window = await openHostWindow(address, randomUUID())
  await window.connectBy('session.registerDevice', { user_tag: userTag, server_url: address })
  return window
}
