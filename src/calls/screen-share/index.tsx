/*
 * Describes screen sharing to the plugin system. The launcher view sits behind a dynamic import,
 * so loading this manifest does not load it, while launch goes straight to the sender's window.
 */
import { ScreenShare } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'screen-share',
  name: '화면 공유',
  description: '화면·창을 채널/상대에게 실시간 공유 · 회의실 캐스트',
  version: '1.0.0',
  category: 'work',
  icon: <ScreenShare size={14} />,
  permissions: ['messenger.publish'],
  view: onDemand(async () => (await import('./ScreenShareLauncherView')).ScreenShareLauncherView),
  apiVersion: '1.0',
  defaultEnabled: true,
  hidden: true,
  launchMode: 'window',
  launch: () => void api.screenShare.openSender({}),
}
