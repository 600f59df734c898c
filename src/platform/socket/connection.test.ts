// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

/**
 * Vitest moves `vi.mock` above the imports, so what its factory uses must be hoisted as well. The
 * mocked functions read these fields when called, which lets a test change the user or token
 * between two windows.
 */
const session = vi.hoisted(() => ({ ready: Promise.resolve(), token: 'token-1' as string | null, user: 'jiwoo' }))
vi.mock('~/platform/session/session', () => ({
  initSession: () => session.ready,
  getClientToken: () => session.token,
  getIdentity: () => ({ user_tag: session.user }),
  adoptStoredDevice: async () => {
    session.token = 'of another window'
  },
}))
// Their modules take long to load, and no frame here reaches them.
vi.mock('~/platform/notices/message-notices', () => ({}))

/** The server's end of every connection the client opened. */
const connections: FakeWebSocket[] = []

/**
 * Opens, answers and closes only when a test says so. `readyState` takes the browser's numbers: 0
 * connecting, 1 open, 2 closing, 3 closed.
 */
class FakeWebSocket {
  static CONNECTING = 0
  static OPEN = 1
  readyState = 0
  sent: { type: string; tags?: string[] }[] = []
  onopen: (() => void) | null = null
  onmessage: ((event: { data: string }) => void) | null = null
  onclose: ((event: { code: number; reason: string }) => void) | null = null

  constructor() {
    connections.push(this)
  }
  send(text: string) {
    this.sent.push(JSON.parse(text))
  }
  /**
   * No close event follows by itself; a test that wants one calls `lose`.
   */
  close() {
    this.readyState = 2
  }
  push(frame: object) {
    this.onmessage?.({ data: JSON.stringify(frame) })
  }
  welcome() {
    this.readyState = 1
    this.onopen?.()
    this.push({ type: 'welcome', subscriptions: [] })
  }
  /**
   * Browsers report 1006 when a connection ends without a close frame.
   */
  lose(code = 1006) {
    this.readyState = 3
    this.onclose?.({ code, reason: '' })
  }
}

/** Grants a lock to one holder after another, as the browser does. */
class FakeLocks {
  private last = new Map<string, Promise<void>>()
  /**
   * Each request waits for the promise of the one before, so a holder keeps the lock until its
   * `run` settles. A request aborted before its turn is passed over, and the next one gets the
   * lock.
   */
  request(name: string, { signal }: { signal: AbortSignal }, run: () => Promise<void>) {
    const turn = (this.last.get(name) ?? Promise.resolve()).then(() => (signal.aborted ? undefined : run()))
    this.last.set(name, turn)
    return turn
  }
}

const channels = new Set<FakeChannel>()
class FakeChannel {
  onmessage: ((event: { data: unknown }) => void) | null = null
  readonly name: string
  constructor(name: string) {
    this.name = name
    channels.add(this)
  }
  postMessage(data: unknown) {
    const others = [...channels].filter((other) => other !== this && other.name === this.name)
    // As in a browser, the sender does not hear itself, and the others get a copy, later than the
    // call. Tests therefore settle before they look at what another window did.
    for (const other of others) queueMicrotask(() => other.onmessage?.({ data: structuredClone(data) }))
  }
  close() {
    channels.delete(this)
  }
}

/** A window of the profile: its own copy of the modules, and what its screens are told. */
async function openWindow() {
  vi.resetModules()
  const { onWsEvent } = await import('~/platform/bridge/event-bus')
  const connection = await import('./connection')
  const heard: string[] = []
  // Listening starts before the connection does, or the first `connecting` would be missed.
  onWsEvent('ws:state', (state) => heard.push(state))
  onWsEvent('ws:welcome', () => heard.push('welcome'))
  onWsEvent('ws:reconnected', () => heard.push('reconnected'))
  onWsEvent('dm.read', () => heard.push('dm.read'))
  // Noted before the start, so that the window is stopped even if starting fails.
  stops.push(connection.stopWs)
  await connection.startSharedWs()
  await settle()
  return { ...connection, heard }
}

/**
 * Advancing by nothing still runs pending promise callbacks and timers that are already due.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)
const newest = () => connections.at(-1) as FakeWebSocket
const stops: (() => void)[] = []
const hidePage = (hidden: boolean) => vi.spyOn(document, 'hidden', 'get').mockReturnValue(hidden)

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'info').mockImplementation(() => {})
  // Holds any random share of a wait still, since the tests check waits to the millisecond.
  vi.spyOn(Math, 'random').mockReturnValue(0.5)
  vi.stubGlobal('WebSocket', FakeWebSocket)
  vi.stubGlobal('BroadcastChannel', FakeChannel)
  // A new object for each test leaves no lock held from the last one; `configurable` allows
  // defining it again.
  Object.defineProperty(navigator, 'locks', { value: new FakeLocks(), configurable: true })
  session.ready = Promise.resolve()
  session.token = 'token-1'
  session.user = 'jiwoo'
})

afterEach(() => {
  // All windows of all tests share one `window` and `document`, so listeners left there would
  // react to the events of later tests.
  for (const stop of stops.splice(0)) stop()
  connections.length = 0
  channels.clear()
  vi.useRealTimers()
})

test('several windows share one connection, and one takes over when the leader is gone', async () => {
  const first = await openWindow()
  newest().welcome()
  const second = await openWindow()
  expect(connections).toHaveLength(1)
  // `connecting` comes from joining; the leader's answer to `sync` brings the state and then the
  // welcome it has kept.
  expect(second.heard).toEqual(['connecting', 'connected', 'welcome'])

  newest().push({ type: 'dm.read' })
  await settle()
  expect([first.heard.at(-1), second.heard.at(-1)]).toEqual(['dm.read', 'dm.read'])

  // Stopping releases the lock, and the follower waiting for it becomes the leader and connects.
  first.stopWs()
  await settle()
  expect(connections).toHaveLength(2)
  newest().welcome()
  // The replayed welcome came without `reconnected`; this one, the second that the window hears,
  // brings it.
  expect(second.heard.slice(-4)).toEqual(['connecting', 'connected', 'welcome', 'reconnected'])
})

test('a window of somebody else hears nothing of it, and is not signed out with the others', async () => {
  const expired = vi.fn()
  window.addEventListener('parlora:auth-expired', expired)
  const jiwoo = await openWindow()
  newest().welcome()
  // Channel and lock are both taken by user tag, so this window leads on its own and opens the
  // second connection.
  session.user = 'harin'
  const harin = await openWindow()
  connections[0]?.push({ type: 'dm.read' })
  jiwoo.signOutOtherWindows()
  await settle()
  expect([connections.length, harin.heard, expired.mock.calls.length]).toEqual([2, ['connecting'], 0])

  session.user = 'jiwoo'
  // Now another window listens on the same channel. The sender does not hear its own message, so
  // the event is raised once.
  await openWindow()
  jiwoo.signOutOtherWindows()
  await settle()
  window.removeEventListener('parlora:auth-expired', expired)
  expect(expired).toHaveBeenCalledOnce()
})

test('a window that joins while the connection is down is not told that it stands', async () => {
  await openWindow()
  newest().welcome()
  newest().lose()
  const second = await openWindow()
  // The leader still keeps the last welcome, but passes it on only while it is connected.
  expect(second.getWsState()).toBe('disconnected')
})

test("followers' presence requests reach the server with the next connection", async () => {
  await openWindow()
  const second = await openWindow()
  second.subscribePresenceTags(['kim'])
  await settle()
  newest().welcome()
  // The leader noted the tag while its socket was still connecting. The welcome makes it send all
  // noted tags, in one frame after the hello.
  expect(newest().sent).toEqual([expect.objectContaining({ type: 'hello' }), { type: 'presence:subscribe', tags: ['kim'] }])
})

test('who is still shown in one window stays subscribed when another stops showing them', async () => {
  const [leader, follower] = [await openWindow(), await openWindow()]
  newest().welcome()
  const framesAfter = async (act: () => void) => {
    // Drops earlier frames, so that only those caused by `act` are returned.
    newest().sent = []
    act()
    await settle()
    return newest().sent.map(({ type }) => type)
  }
  const ended = 'presence:unsubscribe'
  const begun = 'presence:subscribe'
  leader.subscribePresenceTags(['kim'])
  follower.subscribePresenceTags(['kim'])
  await settle()
  // The leader ends the subscription and tells the follower, which still shows kim and asks for a
  // new one.
  expect(await framesAfter(() => leader.unsubscribePresenceTags(['kim']))).toEqual([ended, begun])
  leader.subscribePresenceTags(['kim'])
  // Here the follower ends it. The leader passes that on and, still showing kim itself, subscribes
  // again at once.
  expect(await framesAfter(() => follower.unsubscribePresenceTags(['kim']))).toEqual([ended, begun])
  // No window shows kim any more, so nothing follows the end.
  expect(await framesAfter(() => leader.unsubscribePresenceTags(['kim']))).toEqual([ended])
})

test('failed connects wait ever longer, up to 15 seconds, and a returning network starts anew', async () => {
  await openWindow()
  // The wait doubles from one second; the fifth would be 16 and is cut to 15.
  for (const wait of [1000, 2000, 4000, 8000, 15_000, 15_000]) {
    const tried = connections.length
    newest().lose()
    await vi.advanceTimersByTimeAsync(wait - 1)
    expect(connections).toHaveLength(tried)
    await vi.advanceTimersByTimeAsync(1)
    expect(connections).toHaveLength(tried + 1)
  }
  newest().lose()
  window.dispatchEvent(new Event('online'))
  await settle()
  newest().lose()
  await vi.advanceTimersByTimeAsync(1000)
  // One connection at the opening, six from the loop, one from the `online` event, and one after a
  // wait that is back at a second.
  expect(connections).toHaveLength(9)
})

test('asked to stay away, a hidden page returns when it is shown and a visible one after 20 seconds', async () => {
  await openWindow()
  newest().welcome()
  hidePage(true)
  newest().lose(4000)
  // A whole hour passes without a new attempt.
  await vi.advanceTimersByTimeAsync(3_600_000)
  expect(connections).toHaveLength(1)

  hidePage(false)
  // Replacing `document.hidden` raises no event, so the test sends it.
  document.dispatchEvent(new Event('visibilitychange'))
  await settle()
  expect(connections).toHaveLength(2)
  newest().welcome()
  newest().lose(4000)
  await vi.advanceTimersByTimeAsync(19_999)
  expect(connections).toHaveLength(2)
  await vi.advanceTimersByTimeAsync(1)
  expect(connections).toHaveLength(3)
})

test('a hidden leader that was asked to stay away returns for another window that is looked at', async () => {
  const leader = await openWindow()
  await openWindow()
  newest().welcome()
  hidePage(true)
  newest().lose(4000)
  // The windows share one document, so hidden and shown are told apart by time. The leader loses
  // the connection while hidden; its message reaches the follower only after this line, which then
  // finds itself visible and wakes the leader.
  hidePage(false)
  await vi.advanceTimersByTimeAsync(19_999)
  expect([connections.length, leader.getWsState()]).toEqual([1, 'disconnected'])
  await vi.advanceTimersByTimeAsync(1)
  expect(connections).toHaveLength(2)
})

/** Gives what hears of the session's end. */
async function refuseToken(statusOfRequests: number) {
  const expired = vi.fn()
  window.addEventListener('parlora:auth-expired', expired, { once: true })
  vi.stubGlobal('fetch', async () => new Response(null, { status: statusOfRequests }))
  await openWindow()
  // `fetch` already answers with the given status here, so a check of the token by request finds
  // it either good or refused.
  newest().lose(4001)
  return expired
}

test('a refused token gives way to the one another window has got meanwhile', async () => {
  const expired = await refuseToken(200)
  // As long as the longest wait between attempts, so a new connection has been tried by then.
  await vi.advanceTimersByTimeAsync(15_000)
  newest().welcome()
  expect(newest().sent[0]).toMatchObject({ type: 'hello', token: 'of another window' })
  expect(expired).not.toHaveBeenCalled()
})

test('a token that requests are refused with too ends the session of an idle window', async () => {
  const expired = await refuseToken(401)
  // `vi.waitFor` advances the fake timers while it polls.
  await vi.waitFor(() => expect(expired).toHaveBeenCalled())
})

test('a connection that no longer answers pings is replaced', async () => {
  const { getWsState } = await openWindow()
  newest().welcome()
  await vi.advanceTimersByTimeAsync(25_000)
  newest().push({ type: 'pong' })
  // The pong came at 25,000 ms. The connection still counts at 74,999 and is given up at 75,000,
  // which is 50 seconds after the last answer.
  await vi.advanceTimersByTimeAsync(49_999)
  expect(getWsState()).toBe('connected')
  await vi.advanceTimersByTimeAsync(1)
  expect(getWsState()).toBe('disconnected')
  await vi.advanceTimersByTimeAsync(1000)
  expect(connections).toHaveLength(2)
})

test('a manual reconnect leaves one connection', async () => {
  const { reconnectWs, startSharedWs, getWsState } = await openWindow()
  const old = newest()
  old.welcome()
  reconnectWs()
  await startSharedWs()
  newest().welcome()
  // The replaced socket closes late. That must neither change the state nor start another attempt;
  // the minute that follows is longer than any wait.
  old.lose()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(connections).toHaveLength(2)
  expect(getWsState()).toBe('connected')
})

test('a sign-out while the session is still awaited opens nothing', async () => {
  let known = () => {}
  session.ready = new Promise((resolve) => {
    known = resolve
  })
  const { stopWs } = await openWindow()
  // The stop comes while the start still waits for the session; resolving it afterwards must not
  // revive the connection.
  stopWs()
  known()
  await settle()
  expect(connections).toHaveLength(0)
})

test('a window without a session does not keep the lead from a signed-in one', async () => {
  session.token = null
  const signedOut = await openWindow()
  // Without a token the start fails and the window stops, which gives up the lock. The next window
  // has the same user tag, and so would wait for that very lock.
  expect([connections.length, signedOut.getWsState()]).toEqual([0, 'disconnected'])
  session.token = 'token-2'
  await openWindow()
  expect(connections).toHaveLength(1)
})
