import type { PluginManifest, RegisteredPlugin } from './manifest'
import { normalizeManifest } from './platforms'

const plugins: RegisteredPlugin[] = []

/** The built-in plugins, in the order of their ids. Fixed from the first moment of the page. */
export const pluginRegistry: readonly RegisteredPlugin[] = plugins

/** The plugins live on higher floors, so the page hands them in at its start. */
export function registerPlugins(modules: Record<string, { manifest: PluginManifest }>): void {
  plugins.splice(0, plugins.length, ...Object.values(modules).map(({ manifest }) => normalizeManifest(manifest)))
}

export function findPlugin(id: string): RegisteredPlugin | undefined {
  return pluginRegistry.find((plugin) => plugin.id === id)
}
