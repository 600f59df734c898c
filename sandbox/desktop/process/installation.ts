/*
 * Wires the parts of one running desktop application together through closures over a shared
 * connection state, the last greeting and the last user. A sign-in ends in enterUser, which
 * connects; the server's welcome frame then goes through greet, and other frames pass to the
 * history, the frame listeners and the windows in that order. The namespace modules are loaded
 * last, because their members are built from the finished desktop object, and a window can be
 * opened only once they are there.
 */
import { existsSync } from 'node:fs'
import { readdir } from 'node:fs/promises'
import type { Fields } from '~/platform/bridge/json-fields'
import type { ConnectionState } from '~/platform/bridge/records'
import type { CallTrouble } from './call-trouble'
import type { Desktop, NamespaceModule } from './desktop'
import { createFolder } from './folder'
import { createKeychain } from './keychain'
import { createHistory } from './messages/history'
import { createMessageCache } from './messages/message-cache'
import { createOutbox } from './messages/outbox'
import { createScreenUpdates } from './screen-updates'
import { createServerConnection } from './server-connection'
import { serverRequests } from './server-requests'
import { createSignIn } from './sign-in'
import { createWindows, type Members, type WindowLink } from './windows'

interface Surroundings extends Pick<Desktop, 'address' | 'world' | 'releases'> {
  trouble: CallTrouble
}

const longestLog = 500

export type Installation = Awaited<ReturnType<typeof createInstallation>>

/** The process of one installed desktop application, with the windows of one browser. */
export async function createInstallation({ address, world, releases, trouble }: Surroundings) {
  const lines: string[] = []
  function log(line: string): void {
    // Past 500 entries the oldest goes: the 501st line pushes out the first. logLines hands out
    // this same array, so it has to be changed in place.
    lines.push(`${new Date().toISOString()} ${line}`)
    if (lines.length > longestLog) lines.shift()
  }

  const application = { version: '1.0.0' }
  // keychain and me are declared below this line, so the callback must not run before they are
  // set: reading a const too early throws.
  const windows = createWindows(log, (call, window, carryOut) => trouble.intercept(call, { person: me() ?? null, window }, carryOut))
  const keychain = createKeychain()
  const me = () => keychain.session()?.me
  const ask = serverRequests(keychain)
  const signIn = createSignIn(keychain, `${address}/desktop/signed-in`, () => application.version)
  const cache = createMessageCache(me)
  const history = createHistory(cache, ask, me, world.now)
  const outbox = createOutbox(ask, history, windows, world.now)
  const folder = createFolder()
  const screens = createScreenUpdates({ address, releases, windows, log })

  const frameListeners: ((frame: Fields) => void)[] = []
  // Later tasks from onForgetUser run after these two. None is removed once it has run, so each
  // must bear being repeated for the next user.
  const forgetTasks = [history.clear, outbox.clear]

  let state: ConnectionState = 'disconnected'
  let greeting: Fields | undefined
  let lastUser: string | undefined

  /** The windows hear of the connection when what was waiting for it is on its way. */
  async function greet(frame: Fields): Promise<void> {
    connection.send({ type: 'presence:subscribe', tags: windows.all().flatMap((window) => [...window.watched]) })
    await outbox.flush()
    // The connection may have closed while the outbox was flushing; announcing it now would leave
    // the windows believing in a connection that is gone.
    if (!connection.isOpen()) return
    state = 'connected'
    greeting = frame
    windows.tell('frame', frame)
  }

  function endSession(): void {
    // Both keys removed below are needed for a session, so a second call stops here and the
    // windows hear of the logout once. Cache and outbox stay until enterUser sees who comes next.
    if (!keychain.session()) return
    for (const key of ['auth:device', 'auth:identity']) keychain.remove(key)
    connection.disconnect()
    windows.tell('auth:logged-out', {})
  }

  const connection = createServerConnection(keychain, {
    refused: endSession,
    heard(frame) {
      if (frame.type === 'welcome') return void greet(frame)
      history.hear(frame)
      for (const listener of frameListeners) listener(frame)
      windows.tell('frame', frame)
    },
    changed(next) {
      // Has to look at the old state before it is overwritten: only a change away from 'connected'
      // makes the history note a loss.
      if (state === 'connected') history.connectionLost()
      if (state === next) return
      log(`connection: ${next}`)
      state = next
      windows.tell('ws:state', next)
    },
  })

  function forgetUser(): void {
    connection.disconnect()
    for (const task of forgetTasks) task()
  }

  function enterUser(): void {
    // The same user signing in again keeps cached messages and outbox. For another user both are
    // emptied before connecting, or the first one's waiting messages would go out under the second
    // one's session.
    if (lastUser !== me()) forgetUser()
    lastUser = me()
    windows.tell('session')
    connection.connect()
  }

  const desktop: Desktop = {
    address,
    world,
    ask,
    releases,
    screens,
    folder,
    application,
    windows,
    keychain,
    signIn,
    connection,
    isConnected: () => state === 'connected',
    cache,
    history,
    outbox,
    log,
    logLines: () => lines,
    enterUser,
    forgetUser,
    endSession,
    onFrame: (listener) => void frameListeners.push(listener),
    onForgetUser: (task) => void forgetTasks.push(task),
  }

  const members = await membersOf(desktop)

  return {
    folder,
    user: me,
    tell: windows.tell,
    screens: screens.files,
    signInAddress: signIn.begin,
    async completeSignIn(answer: Fields): Promise<void> {
      // If this rejects, enterUser is not reached and the present user and connection stay as they
      // are.
      await signIn.complete(answer)
      enterUser()
    },
    openWindow(link: WindowLink, queryAndHash: string): void {
      const window = windows.open(link, queryAndHash, members)
      // A window opened after the welcome frame has missed it, so the stored one is replayed to
      // it.
      if (state === 'connected') window.tell('frame', greeting)
      else window.tell('ws:state', state)
      // The application was started anew: the moment for newer screens.
      if (window.isMain) screens.applyNow()
    },
    stop(): void {
      windows.end()
      forgetUser()
      screens.stop()
    },
  }
}

/** The process sides of all namespaces, each below its folder's name in camel case. */
async function membersOf(desktop: Desktop): Promise<Members> {
  const namespaces = new URL('../namespaces/', import.meta.url)
  const members: Members = {}
  for (const name of await readdir(namespaces)) {
    const file = new URL(`${name}/process.ts`, namespaces)
    // An entry without a process.ts adds no members.
    if (!existsSync(file)) continue
    const module: NamespaceModule = await import(file.href)
    // A folder called 'screen-share' becomes the key screenShare. All modules get the same desktop
    // object and so share its state.
    members[name.replace(/-(.)/g, (_dash, letter: string) => letter.toUpperCase())] = module.members(desktop)
  }
  return members
}
