/*
 * Describes the signage plugin to its host; the admin view sits behind a dynamic import, so
 * loading the manifest does not load the view's code with it.
 */
import { MonitorPlay } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'digital-signage',
  name: '디지털 사이니지',
  description: '광고·콘텐츠 편성 · 디스플레이 관리 · 스케줄 · 재생 증빙',
  version: '1.0.0',
  category: 'integration',
  icon: <MonitorPlay size={14} />,
  permissions: [],
  view: onDemand(async () => (await import('./SignageAdminView')).SignageAdminView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  hidden: true,
}
