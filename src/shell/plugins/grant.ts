import { useLoad } from '~/foundation/async/use-load'
import type { PluginManifest } from '~/foundation/plugins/manifest'
import type { PluginGrant } from '~/platform/bridge/namespaces/plugins'

/** What the user has allowed holds for one version, and only while the plugin asks for no more than that. */
export function isGrantValid(grant: PluginGrant | null | undefined, { version, permissions }: PluginManifest): grant is PluginGrant {
  return grant?.manifest_version === version && permissions.every((permission) => grant.permissions.includes(permission))
}

async function askForGrant(pluginId: string): Promise<PluginGrant | null> {
  return (await api.plugin.permissions.get(pluginId)) ?? null
}

/** Its data is null when the user has allowed nothing yet. */
export const usePluginGrant = (pluginId: string) => useLoad(pluginId, askForGrant)
