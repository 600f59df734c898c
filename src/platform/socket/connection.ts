import { onWsEvent } from '~/platform/bridge/event-bus'
import { type Fields, fieldsOf } from '~/platform/bridge/json-fields'
import type { ConnectionState } from '~/platform/bridge/records'
import { getIdentity } from '~/platform/session/session'
import { getWsState, setWsState } from './connection-state'
import { acquireWsLeadership, releaseWsLeadership } from './leadership'
import { dispatchServerEvent } from './server-events'
import { ServerSocket } from './server-socket'

export { getWsState }

/**
 * All windows that a user has open in a browser profile share one connection. The leader holds it and relays what the server sends; the
 * followers pass their presence requests to it, and one of them takes over when it is gone. Where the browser offers no
 * way to agree, every window is alone with a connection of its own.
 */
type WsRole = 'solo' | 'follower' | 'leader'

/**
 * What windows say to each other. To the leader: a window joined, a window that somebody looks at lacks the connection,
 * presence requests. To the others: state, server frame. To all: the user signed out.
 */
type WsRelayMessage =
  { t: 'sync' | 'wake' | 'out' } | { t: PresenceRequest; tags: string[] } | { t: 'st'; state: ConnectionState } | { t: 'ev'; msg: Fields }

type PresenceRequest = 'psub' | 'punsub' | 'pquery'

const presenceFrames: Record<PresenceRequest, string> = {
  psub: 'presence:subscribe',
  punsub: 'presence:unsubscribe',
  pquery: 'presence:query',
}

let role: WsRole = 'solo'
let started = false
let tabs: BroadcastChannel | null = null
/** Told to windows that join later. */
let lastWelcome: Fields | null = null
/** Subscribed again with every new connection. */
const presenceTags = new Set<string>()
/** Whom this window itself shows. */
const ownPresenceTags = new Set<string>()

const server = new ServerSocket((frame) => {
  if (frame.type === 'welcome') {
    lastWelcome = frame
    if (presenceTags.size) server.send({ type: presenceFrames.psub, tags: [...presenceTags] })
  }
  dispatchServerEvent(frame)
  broadcast({ t: 'ev', msg: frame })
})

onWsEvent('ws:state', (state) => {
  if (role === 'leader') broadcast({ t: 'st', state })
})

function broadcast(message: WsRelayMessage): void {
  tabs?.postMessage(message)
}

/** Starts or resumes this window's share in the connection. */
export async function startSharedWs(): Promise<void> {
  if (!started) {
    started = true
    window.addEventListener('online', retryWhenOnline)
    document.addEventListener('visibilitychange', retryWhenShown)
    if (canShareAcrossTabs()) {
      joinOtherWindows()
      return
    }
  }
  if (role !== 'follower') await connect()
}

const canShareAcrossTabs = (): boolean => 'BroadcastChannel' in globalThis && 'locks' in navigator

function joinOtherWindows(): void {
  role = 'follower'
  // A window may still belong to somebody else, whose messages are not for this one.
  const user = getIdentity()?.user_tag ?? ''
  tabs = new BroadcastChannel(`parlora:ws:${user}`)
  tabs.onmessage = ({ data }) => handleTabMessage(fieldsOf(data))
  setWsState('connecting')
  broadcast({ t: 'sync' })
  void acquireWsLeadership(user, () => {
    role = 'leader'
    void connect()
  })
}

async function connect(): Promise<void> {
  // A window without a session must not hold the lead that a signed-in one waits for.
  if (!(await server.start())) stopWs()
}

export function stopWs(): void {
  started = false
  window.removeEventListener('online', retryWhenOnline)
  document.removeEventListener('visibilitychange', retryWhenShown)
  releaseWsLeadership()
  // Closed first: the others learn the state from the next leader.
  tabs?.close()
  tabs = null
  role = 'solo'
  lastWelcome = null
  server.stop()
}

/** Ends the session of this user's other windows too, before it ends here. */
export function signOutOtherWindows(): void {
  broadcast({ t: 'out' })
}

/** Connects anew at once, without the wait that earlier failures left. */
export function reconnectWs(): void {
  server.resetBackoff()
  if (!server.drop()) void startSharedWs()
}

function retryWhenOnline(): void {
  if (getWsState() !== 'disconnected') return
  if (role === 'follower') {
    wakeLeader()
    return
  }
  server.resetBackoff()
  void startSharedWs()
}

function retryWhenShown(): void {
  if (!document.hidden) retryWhenOnline()
}

/** The leader's page may be hidden, and its connection asleep, while somebody looks at this one. */
function wakeLeader(): void {
  if (getWsState() === 'disconnected' && !document.hidden) broadcast({ t: 'wake' })
}

function handleTabMessage(message: Fields): void {
  if (message.t === 'out') {
    window.dispatchEvent(new Event('parlora:auth-expired'))
    return
  }
  if (role === 'leader') answerFollower(message)
  if (role === 'follower') followLeader(message)
  if (message.t === 'punsub' && Array.isArray(message.tags)) keepShown(message.tags.map(String))
}

function answerFollower({ t, tags }: Fields): void {
  if (t === 'sync') {
    broadcast({ t: 'st', state: getWsState() })
    if (lastWelcome && getWsState() === 'connected') broadcast({ t: 'ev', msg: lastWelcome })
    return
  }
  if (t === 'wake') server.wake()
  if ((t === 'psub' || t === 'punsub' || t === 'pquery') && Array.isArray(tags)) askServer(t, tags.map(String))
}

function followLeader({ t, state, msg }: Fields): void {
  if (t === 'ev') dispatchServerEvent(msg)
  if (t === 'st' && (state === 'connected' || state === 'connecting' || state === 'disconnected')) {
    setWsState(state)
    wakeLeader()
  }
}

function askServer(request: PresenceRequest, tags: string[]): void {
  if (request === 'psub') for (const tag of tags) presenceTags.add(tag)
  server.send({ type: presenceFrames[request], tags })
}

function requestPresence(request: PresenceRequest, tags: string[]): void {
  if (role === 'follower') broadcast({ t: request, tags })
  else askServer(request, tags)
}

/** The server knows one subscription for all windows; when another window ends it, those still shown here need a new one. */
function keepShown(ended: string[]): void {
  const shown = ended.filter((tag) => ownPresenceTags.has(tag))
  if (shown.length > 0) requestPresence('psub', shown)
}

export function subscribePresenceTags(tags: string[]): void {
  for (const tag of tags) ownPresenceTags.add(tag)
  requestPresence('psub', tags)
}

export function unsubscribePresenceTags(tags: string[]): void {
  for (const tag of tags) ownPresenceTags.delete(tag)
  if (role !== 'follower') {
    for (const tag of tags) presenceTags.delete(tag)
    askServer('punsub', tags)
  }
  broadcast({ t: 'punsub', tags })
}

export function queryPresenceTags(tags: string[]): void {
  requestPresence('pquery', tags)
}
