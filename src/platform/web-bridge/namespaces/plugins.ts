/*
 * Gives plugins their permissions, a key-value store on the device, and synced or shared data on
 * the server. Permissions are derived from the manifest on each request, device values live in the
 * secure store under keys that start with the plugin's id, and server data travels through REST
 * paths made of plugin id and key. What needs the desktop host rejects, or gives an empty or fixed
 * answer.
 */
import { ApiError } from '~/platform/bridge/errors'
import type { PluginBridge, PluginsBridge } from '~/platform/bridge/namespaces/plugins'
import { restDelete, restGet, restPost, restPut } from '~/platform/rest'
import { ensureOwnValues, pluginValuePrefix } from '~/platform/session/secure-store/plugin-values'
import { listSecureKeys, secureRead, secureRemove, secureSet } from '~/platform/session/secure-store/secure-store'
import { pickList } from '../answers'
import { apiPath } from '../api-path'
import { localEventSubscriber } from '../core/events'

/** Looks a built-in plugin up by its id. */
export type FindPlugin = (pluginId: string) => Promise<{ version: string; permissions?: string[] } | undefined>

/**
 * For plugin 'memo' and key 'draft:1' the part after the shared prefix is 'memo:draft:1'. The
 * colon after the id keeps the entries of 'memo' apart from those of 'memo2'.
 */
const pluginKvKey = (pluginId: string, key: string) => `${pluginValuePrefix}${pluginId}:${key}`

/**
 * Turns a 404 into null, so that an entry nobody has stored is an ordinary result. Other failures,
 * such as a 403, still reach the caller.
 */
async function getOrNull<Entry>(path: string): Promise<Entry | null> {
  try {
    // The await is needed: a promise returned without it would reject outside this try, and the
    // 404 would never be caught.
    return await restGet<Entry>(path)
  } catch (failure) {
    if (failure instanceof ApiError && failure.status === 404) return null
    throw failure
  }
}

/**
 * Being async, it rejects instead of throwing at the call, and Promise<never> fits the result type
 * of all three SQL methods that share it.
 */
async function withoutSql(): Promise<never> {
  throw new Error('웹 버전은 플러그인 SQL 저장을 아직 지원하지 않습니다(데스크톱 앱 사용).')
}

export function createPluginBridge(findPlugin: FindPlugin): Omit<PluginBridge, 'onAndroidSession'> {
  return {
    // Built-in plugins have what their manifest asks for; there is nobody else whose consent would need keeping.
    permissions: {
      get: async (pluginId) => {
        const manifest = await findPlugin(pluginId)
        if (!manifest) return null
        const { version, permissions = [] } = manifest
        // No time of consent is stored, so granted_at is the moment of this call and differs from
        // one call to the next.
        return { plugin_id: pluginId, granted_at: new Date().toISOString(), permissions, manifest_version: version }
      },
      // Echoes the arguments as a record without storing them; a later get still answers from the
      // manifest.
      grant: async (pluginId, version, permissions) => ({
        plugin_id: pluginId,
        granted_at: new Date().toISOString(),
        permissions,
        manifest_version: version,
      }),
      revoke: async () => undefined,
      list: async () => [],
    },
    storage: {
      kvGet: async (pluginId, key) => {
        // Each method of this store waits for ensureOwnValues before it touches a key; a new one
        // has to keep that order.
        await ensureOwnValues()
        // Just a missing value becomes null; a stored 0, false or empty string comes back as it
        // is.
        return (await secureRead(pluginKvKey(pluginId, key))) ?? null
      },
      kvSet: async (pluginId, key, value) => {
        await ensureOwnValues()
        await secureSet(pluginKvKey(pluginId, key), value)
      },
      kvDelete: async (pluginId, key) => {
        await ensureOwnValues()
        await secureRemove(pluginKvKey(pluginId, key))
      },
      kvList: async (pluginId, prefix = '') => {
        await ensureOwnValues()
        const keys = await listSecureKeys(pluginKvKey(pluginId, prefix))
        // Measured without the caller's prefix, so that listing 'draft:' cuts off the plugin's
        // part and still returns 'draft:1' in full.
        const ownKeyStart = pluginKvKey(pluginId, '').length
        // The values are read in parallel but keep the order of the keys. One failed read rejects
        // the whole list.
        return Promise.all(keys.map(async (key) => ({ key: key.slice(ownKeyStart), value: await secureRead(key) })))
      },
      sqlExec: withoutSql,
      sqlQuery: withoutSql,
      sqlRun: withoutSql,
    },
    sync: {
      get: (pluginId, key) => getOrNull(apiPath`/plugin-data/${pluginId}/${key}`),
      // The value is wrapped in an object, so even null makes a proper body: {"value":null}.
      set: (pluginId, key, value) => restPut(apiPath`/plugin-data/${pluginId}/${key}`, { value }),
      delete: (pluginId, key) => restDelete(apiPath`/plugin-data/${pluginId}/${key}`),
      list: async (pluginId, since) => pickList(await restGet(apiPath`/plugin-data/${pluginId}`, { since }), 'items'),
    },
    shared: {
      get: (pluginId, key) => getOrNull(apiPath`/shared-plugin-data/${pluginId}/${key}`),
      // Without expectedUpdatedAt the field drops out of the JSON, and the write carries no
      // condition.
      set: (pluginId, key, value, expectedUpdatedAt) =>
        restPut(apiPath`/shared-plugin-data/${pluginId}/${key}`, { value, expected_updated_at: expectedUpdatedAt }),
      delete: (pluginId, key) => restDelete(apiPath`/shared-plugin-data/${pluginId}/${key}`),
      list: async (pluginId, since) => pickList(await restGet(apiPath`/shared-plugin-data/${pluginId}`, { since }), 'items'),
      history: async (pluginId, key, limit) =>
        pickList(await restGet(apiPath`/shared-plugin-data/${pluginId}/${key}/history`, { limit }), 'items'),
      onChange: localEventSubscriber('plugin:shared:changed'),
    },
    // The plugin id is ignored, so the message does not name its sender. Fields other than the
    // four listed are not passed on.
    publish: (_pluginId, channel, { title, body, priority = 'normal', attachments }) =>
      restPost('/api/v1/messages', { channel, title, body, priority, attachments }),
    service: async (pluginId, method) => {
      throw new Error(`웹 버전은 플러그인 네이티브 기능을 지원하지 않습니다: ${pluginId}:${method}`)
    },
    // Nothing is subscribed, but the caller still gets a function to call when it cleans up.
    onEvent: () => () => undefined,
  }
}

/** Plugins from outside run only under the desktop host. */
export const plugins: PluginsBridge = {
  listInstalled: async () => [],
  listMarketplace: async () => [],
  // Reports the failure in the result instead of rejecting, so callers have to look at ok.
  installFromRegistry: async (id, version = '') => ({ ok: false, id, version }),
  uninstall: async () => ({ ok: true }),
  open: async () => ({ ok: true }),
}
