import { openConversation } from '~/foundation/conversations/message-navigation'
import { closePlugin } from '~/foundation/plugins/close-plugin'
import type { PluginContext, PluginSharedStore, PluginSyncStore } from '~/foundation/plugins/context'
import type { RegisteredPlugin } from '~/foundation/plugins/manifest'
import { publishOnce } from '~/foundation/plugins/publish'
import { pluginKeyValues, pluginSql } from '~/foundation/storage/plugin-storage'
import { sameUserGuard } from '~/foundation/store/user-change'
import { toast } from '~/foundation/toast/toast'
import { isAppWindow } from '~/foundation/window/app-window'
import { hostCapabilities } from '~/platform/bridge/host'

/** Where the tool has a window of its own, the main one shows the channel. */
function openChannel(slug: string): void {
  if (isAppWindow && hostCapabilities.multiWindow) void api.slideNavigate?.({ channel: slug }).catch(reportError)
  else openConversation(slug)
}

/** Asked anew for each call, since a host may put its parts there later. */
const pluginBridge = () => api.plugin

/** Puts the plugin's id into every call, so that a plugin reaches its own data only. */
export function createPluginContext(manifest: RegisteredPlugin): PluginContext {
  const { id, permissions } = manifest
  const prefix = `[${id}]`
  const isSameUser = sameUserGuard()
  return {
    manifest,
    storage: {
      kv: pluginKeyValues(id),
      sql: pluginSql(id),
      ...(permissions.includes('storage.sync') && { sync: syncStore(id) }),
      ...(permissions.includes('storage.shared') && { shared: sharedStore(id) }),
    },
    service: (name, args) => pluginBridge().service(id, name, args),
    notify: (text, kind = 'info', options) => {
      // What ends after its user has signed out is nobody's news.
      return isSameUser() ? toast(text, kind, { title: manifest.name, action: options?.action }) : undefined
    },
    navigation: {
      openChannel,
      closePlugin,
    },
    log: {
      info: (...values) => console.log(prefix, ...values),
      warn: (...values) => console.warn(prefix, ...values),
      error: (...values) => console.error(prefix, ...values),
    },
    ...(permissions.includes('messenger.publish') && {
      publish: (channel: string, post) => publishOnce(id, channel, post),
    }),
  }
}

function syncStore(id: string): PluginSyncStore {
  return {
    get: async (key) => (await pluginBridge().sync.get(id, key)) ?? null,
    set: async (key, value) => pluginBridge().sync.set(id, key, value),
    delete: async (key) => pluginBridge().sync.delete(id, key),
    list: async (since) => pluginBridge().sync.list(id, since),
  }
}

function sharedStore(id: string): PluginSharedStore {
  return {
    get: async (key) => (await pluginBridge().shared.get(id, key)) ?? null,
    set: async (key, value, expectedUpdatedAt) => pluginBridge().shared.set(id, key, value, expectedUpdatedAt),
    delete: async (key) => pluginBridge().shared.delete(id, key),
    list: async (since) => pluginBridge().shared.list(id, since),
    history: async (key, limit) => pluginBridge().shared.history(id, key, limit),
    onChange: (listener) =>
      pluginBridge().shared.onChange((change) => {
        if (change.plugin_id === id) listener(change)
      }),
  }
}
