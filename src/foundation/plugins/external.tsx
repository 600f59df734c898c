import { Plug } from 'lucide-react'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { hostPart } from '~/platform/bridge/host-part'
import type { InstalledPlugin } from '~/platform/bridge/namespaces/plugins'
import type { PluginEntry } from './manifest'

const changedEvent = 'parlora:plugins-changed'

/** Makes every list of installed plugins in this window load again. */
export function notifyPluginsChanged(): void {
  window.dispatchEvent(new Event(changedEvent))
}

function onPluginsChanged(listener: (event: Event) => void): () => void {
  window.addEventListener(changedEvent, listener)
  return () => window.removeEventListener(changedEvent, listener)
}

/** The plugins from outside that this installation has; a host may lack the call. */
export async function listInstalledPlugins(): Promise<InstalledPlugin[]> {
  return (await api.plugins?.listInstalled?.()) ?? []
}

/** The host shows a plugin from outside in a window of its own, so there is no view to render here. */
function externalPluginEntry({ manifest }: InstalledPlugin): PluginEntry {
  return {
    id: manifest.id,
    name: manifest.name,
    description: manifest.description ?? '',
    version: manifest.version,
    author: manifest.author,
    category: manifest.category ?? 'integration',
    icon: <Plug size={14} />,
    permissions: manifest.permissions ?? [],
    beta: manifest.beta,
    view: () => null,
    launchMode: 'window',
    launch: () => void hostPart('plugins').open(manifest.id),
  }
}

/** Follows installs and removals. A failed load leaves the list as it was. */
export function useInstalledExternalPlugins(): PluginEntry[] {
  const { data: entries = [], reload } = useLoad('installed', async () => (await listInstalledPlugins()).map(externalPluginEntry))
  useSubscription(onPluginsChanged, reload)
  return entries
}
