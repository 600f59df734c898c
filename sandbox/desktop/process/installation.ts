import type { ConnectionState } from '~/platform/bridge/records'
import type { Releases } from '../../server/releases/releases'
import type { Fields } from '../../server/request-fields'
import { createHistory, type History } from './history'
import { createKeychain, type Keychain } from './keychain'
import { diagnostics } from './members/diagnostics'
import { createFiles } from './members/files'
import { messages } from './members/messages'
import { createPluginStores } from './members/plugin'
import { plugins } from './members/plugins'
import { createScreenUpdates } from './members/renderer-ota'
import { session } from './members/session'
import { skills } from './members/skills'
import { createNotices } from './members/toast'
import { update } from './members/update'
import { createMessageCache, type MessageCache } from './message-cache'
import { createOutbox, type Outbox } from './outbox'
import { createServerConnection, type ServerConnection } from './server-connection'
import { serverRequests } from './server-requests'
import { createSignIn, type SignIn } from './sign-in'
import { createWindows, type Members, type WindowLink, type Windows } from './windows'

/** What the members of `api` get of the installation they belong to. */
export interface Desktop {
  /** Where the sandbox runs. */
  address: string
  releases: Releases
  /** Its version changes when an update is installed. */
  application: { version: string }
  windows: Windows
  keychain: Keychain
  signIn: SignIn
  connection: ServerConnection
  isConnected(): boolean
  cache: MessageCache
  history: History
  outbox: Outbox
  log(line: string): void
  logLines(): string[]
  /** Begins what lasts as long as somebody is signed in. */
  enterUser(): void
  /** Ends it, and removes what this machine knows of the user. */
  forgetUser(): void
}

const longestLog = 500

export type Installation = ReturnType<typeof createInstallation>

/** The process of one installed desktop application, with the windows of one browser. */
export function createInstallation(address: string, releases: Releases) {
  const lines: string[] = []
  function log(line: string): void {
    lines.push(`${new Date().toISOString()} ${line}`)
    if (lines.length > longestLog) lines.shift()
  }

  const application = { version: '1.0.0' }
  const windows = createWindows(log)
  const keychain = createKeychain()
  const me = () => keychain.session()?.me
  const ask = serverRequests(keychain)
  const signIn = createSignIn(keychain, `${address}/desktop/signed-in`, () => application.version)
  const cache = createMessageCache(me)
  const history = createHistory(cache, ask, me)
  const outbox = createOutbox(ask, history, windows)
  const notices = createNotices({ windows, keychain })
  const files = createFiles({ keychain })
  const pluginStores = createPluginStores()
  const screens = createScreenUpdates({ address, releases, windows, log })

  let state: ConnectionState = 'disconnected'
  let greeting: Fields | undefined
  let lastUser: string | undefined

  /** The windows hear of the connection when what was waiting for it is on its way. */
  async function greet(frame: Fields): Promise<void> {
    connection.send({ type: 'presence:subscribe', tags: windows.all().flatMap((window) => [...window.watched]) })
    await outbox.flush()
    if (!connection.isOpen()) return
    state = 'connected'
    greeting = frame
    windows.tell('frame', frame)
  }

  const connection = createServerConnection(keychain, {
    heard(frame) {
      if (frame.type === 'welcome') return void greet(frame)
      history.hear(frame)
      notices.hear(frame)
      windows.tell('frame', frame)
    },
    changed(next) {
      if (state === 'connected') history.connectionLost()
      if (state === next) return
      log(`connection: ${next}`)
      state = next
      windows.tell('ws:state', next)
    },
  })

  function forgetUser(): void {
    connection.disconnect()
    history.clear()
    outbox.clear()
    notices.dismissAll()
    files.clear()
    pluginStores.clear()
  }

  function enterUser(): void {
    if (lastUser !== me()) forgetUser()
    lastUser = me()
    windows.tell('session')
    connection.connect()
  }

  const desktop: Desktop = {
    address,
    releases,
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
  }

  /** Below the names of their namespaces; `page/main.ts` says where each of them stands in `api`. */
  const members: Members = {
    messages: messages(desktop),
    session: session(desktop),
    notices: { dismiss: notices.dismiss, dismissAll: notices.dismissAll },
    toast: notices.members,
    files: files.members,
    diagnostics: diagnostics(desktop),
    plugin: pluginStores.members,
    plugins: plugins(),
    skills: skills(),
    update: update(desktop),
    rendererOta: screens.members,
  }

  return {
    folder: files.folder,
    screens: screens.files,
    signInAddress: signIn.begin,
    async completeSignIn(answer: Fields): Promise<void> {
      await signIn.complete(answer)
      enterUser()
    },
    openWindow(link: WindowLink, hash: string): void {
      const window = windows.open(link, hash, members)
      if (state === 'connected') window.tell('frame', greeting)
      else window.tell('ws:state', state)
      // The application was started anew: the moment for newer screens.
      if (!hash) screens.applyNow()
    },
    stop(): void {
      windows.end()
      connection.disconnect()
      pluginStores.clear()
      screens.stop()
    },
  }
}
