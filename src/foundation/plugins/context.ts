import type { ToastAction, ToastLevel } from '~/foundation/toast/toast'
import type { SharedEntryChange, Unsubscribe } from '~/platform/bridge/events'
import type { PluginPost, SharedEntry, SharedEntryRevision, SyncEntry } from '~/platform/bridge/namespaces/plugins'
import type { RegisteredPlugin } from './manifest'

/** The plugin's private store on this device. */
export interface PluginKeyValueStore {
  /** Null when there is nothing under the key. */
  get(key: string): Promise<unknown>
  set(key: string, value: unknown): Promise<void>
  delete(key: string): Promise<void>
  list(prefix?: string): Promise<{ key: string; value: unknown }[]>
}

/** The plugin's own database. Every call fails outside the desktop host. */
export interface PluginDatabase {
  exec(sql: string): Promise<void>
  query(sql: string, parameters?: unknown[]): Promise<Record<string, unknown>[]>
  run(sql: string, parameters?: unknown[]): Promise<{ lastInsertRowid?: number }>
}

/** What the plugin keeps for this user on the server, for all of the user's devices. */
export interface PluginSyncStore {
  get(key: string): Promise<SyncEntry | null>
  set(key: string, value: unknown): Promise<unknown>
  delete(key: string): Promise<unknown>
  /** Those changed since a time, else all. */
  list(since?: string): Promise<SyncEntry[]>
}

/** What the plugin shares with the whole organisation. */
export interface PluginSharedStore {
  get(key: string): Promise<SharedEntry | null>
  /** With the `updated_at` that was read, the call fails with status 409 when somebody else has changed the entry since. */
  set(key: string, value: unknown, expectedUpdatedAt?: string): Promise<SharedEntry>
  delete(key: string): Promise<unknown>
  list(since?: string): Promise<SharedEntry[]>
  history(key: string, limit?: number): Promise<SharedEntryRevision[]>
  /** Tells of changes to this plugin's entries, also of the user's own. */
  onChange(listener: (change: SharedEntryChange) => void): Unsubscribe
}

/**
 * Everything a plugin's view gets. It reaches the plugin's own data only. A new record comes with each render, so
 * effects must not depend on its identity.
 */
export interface PluginContext {
  manifest: RegisteredPlugin
  storage: {
    kv: PluginKeyValueStore
    sql: PluginDatabase
    /** With the permission "storage.sync". */
    sync?: PluginSyncStore
    /** With the permission "storage.shared". */
    shared?: PluginSharedStore
  }
  /** Calls the plugin's native part; fails outside the desktop host. */
  service(name: string, args?: object | string): Promise<unknown>
  /** A toast under the plugin's name. Answers its id, by which `takeBackToast` takes it back. */
  notify(text: string, kind?: ToastLevel, options?: { action?: ToastAction }): number | undefined
  navigation: {
    openChannel(slug: string): void
    /** Closes the window where the tool has one of its own. */
    closePlugin(): void
  }
  /** Console lines that begin with the plugin's id. */
  log: Record<'info' | 'warn' | 'error', (...values: unknown[]) => void>
  /** Posts a message into a channel; trying again after a lost answer posts it once. With the permission "messenger.publish". */
  publish?(channel: string, post: PluginPost): Promise<void>
}
