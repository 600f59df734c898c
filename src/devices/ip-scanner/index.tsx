import { Radar } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'ip-scanner',
  name: '네트워크 스캐너',
  description: '내부 서브넷 호스트 발견 + 포트 스캔',
  version: '0.5.0',
  category: 'network',
  icon: <Radar size={14} />,
  permissions: ['network.scan', 'storage.local', 'storage.sync', 'storage.shared'],
  view: onDemand(async () => (await import('./IpScannerRoot')).IpScannerRoot),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
