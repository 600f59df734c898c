import { Video } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'rtsp-player',
  name: 'RTSP 플레이어',
  description: 'CCTV / RTSP 카메라 실시간 스트림 재생',
  version: '0.1.0',
  category: 'utility',
  icon: <Video size={14} />,
  permissions: ['network.fetch', 'storage.local', 'storage.sync'],
  view: onDemand(async () => (await import('./CameraPlayerView')).CameraPlayerView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
