import type { PluginManifest } from '../manifest'

/** A plugin that runs everywhere and asks for nothing. */
export function samplePlugin(id: string, more: Partial<PluginManifest> = {}): PluginManifest {
  return {
    id,
    name: id,
    description: '',
    version: '1.0.0',
    category: 'work',
    icon: null,
    permissions: [],
    view: () => null,
    apiVersion: '1.0',
    defaultEnabled: true,
    ...more,
  }
}
