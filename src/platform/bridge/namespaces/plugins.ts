import type { Subscribe, SubscribeTo, Unsubscribe } from '../events'
import type { AttachmentRecord, Priority } from '../records'

/** What a plugin was allowed to do, and for which version. */
export interface PluginGrant {
  plugin_id: string
  granted_at: string
  permissions: string[]
  manifest_version: string
}

/** An entry of a plugin's store on the server that only its user sees. */
export interface SyncEntry {
  key: string
  value: unknown
  deleted_at?: string | null
}

/** An entry of a plugin's store that the whole organisation shares. */
export interface SharedEntry extends SyncEntry {
  created_by: string
  last_updated_by: string
  /** The entry's version: sent back with a change, it keeps others' changes from being overwritten. */
  updated_at: string
  subscribers: string[]
}

export interface SharedEntryRevision {
  actor: string
  action: 'create' | 'update' | 'delete'
  at: string
  value: unknown
  prev_value: unknown
}

export interface PluginPost {
  title?: string
  body: string
  priority?: Priority
  attachments?: AttachmentRecord[]
}

export interface PluginBridge {
  permissions: {
    get(pluginId: string): Promise<PluginGrant | null>
    grant(pluginId: string, version: string, permissions: string[]): Promise<PluginGrant>
    revoke(pluginId: string): Promise<void>
    list(): Promise<PluginGrant[]>
  }
  /** The plugin's private store on this device. Its SQL database exists only under the desktop host. */
  storage: {
    kvGet(pluginId: string, key: string): Promise<unknown>
    kvSet(pluginId: string, key: string, value: unknown): Promise<void>
    kvDelete(pluginId: string, key: string): Promise<void>
    kvList(pluginId: string, prefix?: string): Promise<{ key: string; value: unknown }[]>
    sqlExec(pluginId: string, sql: string): Promise<void>
    sqlQuery(pluginId: string, sql: string, parameters?: unknown[]): Promise<Record<string, unknown>[]>
    sqlRun(pluginId: string, sql: string, parameters?: unknown[]): Promise<{ lastInsertRowid?: number }>
  }
  sync: {
    get(pluginId: string, key: string): Promise<SyncEntry | null>
    set(pluginId: string, key: string, value: unknown): Promise<unknown>
    delete(pluginId: string, key: string): Promise<unknown>
    list(pluginId: string, since?: string): Promise<SyncEntry[]>
  }
  shared: {
    get(pluginId: string, key: string): Promise<SharedEntry | null>
    /** Fails with status 409 when the entry has changed since the expected version. */
    set(pluginId: string, key: string, value: unknown, expectedUpdatedAt?: string): Promise<SharedEntry>
    delete(pluginId: string, key: string): Promise<unknown>
    list(pluginId: string, since?: string): Promise<SharedEntry[]>
    history(pluginId: string, key: string, limit?: number): Promise<SharedEntryRevision[]>
    /** Tells of every plugin's changes. */
    onChange: SubscribeTo<'plugin:shared:changed'>
  }
  publish(pluginId: string, channel: string, post: PluginPost): Promise<{ notification_id?: string }>
  /** A call into the plugin's native part; only the desktop host has these. */
  service(pluginId: string, method: string, request?: object | string): Promise<unknown>
  onEvent(pluginId: string, event: string, callback: (payload: unknown) => void): Unsubscribe
  /** Desktop host only. */
  onAndroidSession: Subscribe<{ session: unknown }>
}

/** What a plugin from outside says about itself. */
export interface ExternalPluginManifest {
  id: string
  name: string
  version: string
  description?: string
  author?: string
  category?: string
  permissions?: string[]
  beta?: boolean
}

/** A plugin from outside that this installation has. */
export interface InstalledPlugin {
  id: string
  version: string
  manifest: ExternalPluginManifest
}

export interface MarketplaceEntry {
  plugin_id: string
  display_name: string
  description: string
  owner_kind: string
  category: string
  latest_version: string
  status: string
  installed: boolean
  installed_version?: string | null
}

export interface PluginsBridge {
  listInstalled?(): Promise<InstalledPlugin[]>
  listMarketplace?(): Promise<MarketplaceEntry[]>
  installFromRegistry(id: string, version?: string): Promise<{ ok: boolean; id: string; version: string }>
  uninstall(id: string): Promise<{ ok: boolean }>
  open(id: string): Promise<{ ok: boolean }>
}
