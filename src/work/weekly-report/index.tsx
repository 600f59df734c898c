import { CalendarCheck } from 'lucide-react'
import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'weekly-report',
  name: '주간보고',
  description: '주차별 업무 보고 — 작성·제출·조직 가시화',
  version: '0.1.0',
  category: 'work',
  icon: <CalendarCheck size={14} />,
  permissions: ['storage.local', 'storage.sync', 'storage.shared', 'messenger.publish'],
  view: () => <NotYetBuilt title="주간보고" />,
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  customHeader: true,
  publishesTo: 'weekly-reports',
}
