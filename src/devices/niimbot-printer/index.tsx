/*
 * Describes the label printer to the plugin system: its texts, the permissions it asks for, and a
 * view whose code is imported on demand and not along with this manifest.
 */
import { Printer } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'niimbot-printer',
  name: 'Niimbot 라벨 프린터',
  description: '블루투스 라벨 프린터 — 디자인·인쇄·기록',
  version: '0.1.0',
  category: 'utility',
  icon: <Printer size={14} />,
  permissions: ['storage.local', 'bluetooth.device'],
  view: onDemand(async () => (await import('./LabelPrinterView')).LabelPrinterView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  hidden: true,
  customHeader: true,
}
