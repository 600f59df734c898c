import { ScreenShare } from 'lucide-react'
import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'screen-share',
  name: '화면 공유',
  description: '화면·창을 채널/상대에게 실시간 공유 · 회의실 캐스트',
  version: '1.0.0',
  category: 'work',
  icon: <ScreenShare size={14} />,
  permissions: ['messenger.publish'],
  view: () => <NotYetBuilt title="화면 공유" />,
  apiVersion: '1.0',
  defaultEnabled: true,
  hidden: true,
  launchMode: 'window',
  launch: () => void api.screenShare.openSender({}),
}
