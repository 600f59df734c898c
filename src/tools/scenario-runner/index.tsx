/*
 * Describes the scenario runner to the plugin system. The view and the launcher sit behind dynamic
 * imports inside functions, so reading the manifest loads neither; a module is fetched when its
 * function is called.
 */
import { FlaskConical } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'scenario-runner',
  name: '시나리오 러너',
  description: '기능을 단계별로 수행하며 실시간 검증하는 인터랙티브 시나리오 러너',
  version: '0.1.0',
  category: 'developer',
  icon: <FlaskConical size={14} />,
  permissions: ['storage.local', 'clipboard', 'messenger.publish'],
  view: onDemand(async () => (await import('./ScenarioRunnerView')).ScenarioRunnerView),
  launchMode: 'window',
  launch: async () => (await import('./open-in-place')).openInPlace(),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  publishesTo: 'test-results',
}
