import type { Database } from 'node-sqlite3-wasm'
import type { Fields } from '~/platform/bridge/json-fields'
import type { Releases } from '../../server/releases/releases'
import type { World } from '../../server/world/world'
import type { Folder } from './folder'
import type { Keychain } from './keychain'
import type { History } from './messages/history'
import type { MessageCache } from './messages/message-cache'
import type { Outbox } from './messages/outbox'
import type { ScreenUpdates } from './screen-updates'
import type { ServerConnection } from './server-connection'
import type { AskServer } from './server-requests'
import type { SignIn } from './sign-in'
import type { Members, Windows } from './windows'

/** What the members of `api` and the plugins' services get of the installation they belong to. */
export interface Desktop {
  /** Where the sandbox runs. */
  address: string
  /** For the clock, and for what is played around every machine, like an office's network. The server's records are behind `ask`. */
  world: World
  ask: AskServer
  releases: Releases
  /** Its version changes when an update is installed. */
  application: { version: string }
  screens: ScreenUpdates
  windows: Windows
  folder: Folder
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
  /** The server does not know this device any more. Settings and messages stay for the user's return. */
  endSession(): void
  /** Tells the listener of what the server pushes, before the windows hear of it. */
  onFrame(listener: (frame: Fields) => void): void
  /** Runs the task when the user signs out or another signs in, and when the installation ends. */
  onForgetUser(task: () => void): void
}

/** `namespaces/<name>/process.ts`. The page reaches its members by the folder's name in camel case: `inProcess('rendererOta')`. */
export interface NamespaceModule {
  members(desktop: Desktop): Members
}

/** The methods of `api.plugin.service(pluginId, method, request)`. `this` is the window that calls. */
export type Service = Members

/** What a method of a service answers to have a window opened by the page that called it, which gets `answer`. */
export interface WindowOrder {
  /** Below "/desktop/": "#rtsp-player?name=…". */
  opensWindow: { path: string; name: string; width: number; height: number }
  answer?: unknown
}

/**
 * `services/<plugin id>.ts`, or `<plugin id>/index.ts`. `emit` reaches `api.plugin.onEvent` in every window, `openDatabase`
 * opens the plugin's own.
 */
export interface ServiceModule {
  service?(desktop: Desktop, emit: (event: string, payload?: unknown) => void, openDatabase: () => Promise<Database>): Service
  /** Fills the plugin's database when it is first opened, for what a machine would have gathered over time. */
  seedDatabase?(desktop: Desktop, database: Database): void | Promise<void>
}
