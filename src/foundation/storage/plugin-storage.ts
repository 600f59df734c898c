import type { PluginDatabase, PluginKeyValueStore } from '~/foundation/plugins/context'

/** Asked anew for each call, since a host may put its parts there later. */
const storage = () => api.plugin.storage

/** What a plugin's context has as `storage.kv`, also for windows without one. */
export const pluginKeyValues = (pluginId: string): PluginKeyValueStore => ({
  get: (key) => storage().kvGet(pluginId, key),
  set: (key, value) => storage().kvSet(pluginId, key, value),
  delete: (key) => storage().kvDelete(pluginId, key),
  list: (prefix) => storage().kvList(pluginId, prefix),
})

/** The same for `storage.sql`. Built-in tools use `createPluginDatabase`, which stands on it. */
export const pluginSql = (pluginId: string): PluginDatabase => ({
  exec: (sql) => storage().sqlExec(pluginId, sql),
  query: (sql, parameters) => storage().sqlQuery(pluginId, sql, parameters),
  run: (sql, parameters) => storage().sqlRun(pluginId, sql, parameters),
})
