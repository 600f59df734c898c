/*
 * Describes the receipt plugin to its host. The view sits behind a dynamic import, so its code is
 * fetched on demand and not together with this manifest.
 */
import { ReceiptText } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'receipt-manager',
  name: '영수증 관리',
  description: 'AI 영수증 인식 · 프로젝트 비용 집계 · 세무사 내보내기',
  version: '1.0.0',
  category: 'work',
  icon: <ReceiptText size={14} />,
  permissions: [],
  view: onDemand(async () => (await import('./ReceiptManagerView')).ReceiptManagerView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
