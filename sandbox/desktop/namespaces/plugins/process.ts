/*
 * Offers the published plugins as a marketplace and remembers in memory which are installed.
 * Installing copies a plugin's manifest into the map, from which both lists read their installed
 * state.
 */
import type { ExternalPluginManifest, PluginsBridge } from '~/platform/bridge/namespaces/plugins'
import { publishedPlugins } from './published-plugins'

type Registry = Omit<PluginsBridge, 'open'>

/** Plugins from outside: those the organisation publishes, and those installed here. */
export function members(): Registry {
  const installed = new Map<string, ExternalPluginManifest>()
  return {
    listInstalled: async () => [...installed.values()].map((manifest) => ({ id: manifest.id, version: manifest.version, manifest })),
    listMarketplace: async () =>
      publishedPlugins.map(({ id, name, description = '', category = '', version }) => ({
        plugin_id: id,
        display_name: name,
        description,
        owner_kind: 'internal-dept',
        category,
        latest_version: version,
        status: 'published',
        installed: installed.has(id),
        installed_version: installed.get(id)?.version ?? null,
      })),
    installFromRegistry: async (id) => {
      const published = publishedPlugins.find((plugin) => plugin.id === id)
      if (!published) throw new Error('게시되지 않은 플러그인입니다.')
      // The page's HTML is left out, as it is no part of a manifest. Installing the same id again
      // replaces its entry.
      const { page: _page, ...manifest } = published
      installed.set(id, manifest)
      return { ok: true, id, version: manifest.version }
    },
    // `ok` is false when the plugin was not installed.
    uninstall: async (id) => ({ ok: installed.delete(id) }),
  }
}
