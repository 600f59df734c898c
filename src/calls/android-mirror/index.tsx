/*
 * Declares the plugin that offers Android mirroring. The view is imported only on demand, so
 * reading the manifest does not load the view's code.
 */
import { Smartphone } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'android-mirror',
  name: 'Android 미러링',
  description: 'scrcpy 기반 Android 실기기 미러링과 제한된 원격 제어 준비',
  version: '0.1.0',
  category: 'developer',
  icon: <Smartphone size={14} />,
  permissions: ['system.info', 'storage.local', 'messenger.publish'],
  view: onDemand(async () => (await import('./AndroidMirrorView')).AndroidMirrorView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  publishesTo: 'tools',
}
