import { PlugZap } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'report-portal-integration',
  name: '리포트포털 연동',
  description: '외부 리포트 포털 간트 피드 연결·동기화 (관리자) — 통합 간트에 합쳐짐',
  version: '1.0.0',
  category: 'integration',
  icon: <PlugZap size={14} />,
  permissions: ['network.fetch'],
  view: onDemand(async () => (await import('./ReportPortalAdminView')).ReportPortalAdminView),
  apiVersion: '1.0',
  defaultEnabled: false,
  beta: true,
}
