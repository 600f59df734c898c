import { Scan } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'screen-capture',
  name: '스크린 캡쳐',
  description: '화면 캡쳐 + 자동 저장 + 갤러리',
  version: '1.0.0',
  category: 'utility',
  icon: <Scan size={14} />,
  permissions: ['storage.local', 'messenger.publish'],
  view: onDemand(async () => (await import('./ScreenCaptureView')).ScreenCaptureView),
  settingsView: onDemand(async () => (await import('./ScreenCaptureSettings')).ScreenCaptureSettings),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  publishesTo: 'tools',
}
