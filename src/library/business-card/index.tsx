/*
 * Describes the business card plugin to its host. The view is imported dynamically inside
 * `onDemand`, which keeps its code out of the manifest's static imports.
 */
import { IdCard } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'business-card',
  name: '명함 스캔',
  description: '텍스트·명함 이미지에서 연락처 자동 인식 + 조직 공유 (통합 관리는 주소록)',
  version: '1.1.0',
  category: 'utility',
  icon: <IdCard size={14} />,
  permissions: ['storage.local', 'storage.shared', 'messenger.publish'],
  view: onDemand(async () => (await import('./BusinessCardView')).BusinessCardView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  publishesTo: 'tools',
}
