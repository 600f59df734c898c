/*
 * Describes the arcade to the plugin system. The view is imported inside a function, so the games'
 * code is not loaded along with the manifest.
 */
import { Gamepad2 } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'minigame',
  name: '미니게임',
  description: '미니게임 아케이드 + 전사 리더보드 (공룡 러너)',
  version: '1.0.0',
  category: 'utility',
  icon: <Gamepad2 size={14} />,
  permissions: [],
  view: onDemand(async () => (await import('./MinigameView')).MinigameView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  hidden: true,
  platforms: ['desktop', 'web', 'mobile'],
}
