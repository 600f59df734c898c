import { Cctv } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'cctv-analysis',
  name: 'CCTV 스트림 분석',
  description: '카메라 인코더 설정값(ONVIF/VAPIX) vs 실제 스트림 측정값(ffmpeg) 비교 — 해상도·코덱·프로파일·GOP·비트레이트·FPS·Zipstream',
  version: '1.0.0',
  category: 'security',
  icon: <Cctv size={14} />,
  permissions: ['network.fetch', 'storage.local'],
  view: onDemand(async () => (await import('./CameraAnalysisView')).CameraAnalysisView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
