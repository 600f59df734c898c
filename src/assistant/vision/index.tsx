/*
 * Describes the `vision` plugin to its host as plain data; both screens sit behind functions with
 * a dynamic `import()`, so reading the manifest doesn't load the code of either one.
 */
import { Telescope } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'vision',
  name: '비전',
  description: '상용화 로드맵 · 차별화 비전 · 진행 추적',
  version: '0.1.0',
  category: 'work',
  icon: <Telescope size={14} />,
  permissions: ['storage.local', 'messenger.publish'],
  view: onDemand(async () => (await import('./view/VisionView')).VisionView),
  settingsView: onDemand(async () => (await import('./settings-view/VisionSettings')).VisionSettings),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  hidden: true,
  publishesTo: 'roadmap',
}
