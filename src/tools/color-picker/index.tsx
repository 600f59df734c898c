/*
 * Declares the colour picker to the plugin host: its texts, permissions and icon, and two views
 * whose modules are imported inside functions given to onDemand, so that loading this manifest
 * does not itself import them.
 */
import { Pipette } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'color-picker',
  name: '컬러 픽커',
  description: '화면의 색상 추출 + 변환 + 팔레트',
  version: '1.0.0',
  category: 'utility',
  icon: <Pipette size={14} />,
  permissions: ['clipboard', 'storage.local', 'messenger.publish'],
  view: onDemand(async () => (await import('./ColorPickerView')).ColorPickerView),
  settingsView: onDemand(async () => (await import('./ColorPickerSettings')).ColorPickerSettings),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  publishesTo: 'tools',
}
