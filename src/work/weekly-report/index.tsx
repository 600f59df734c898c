/*
 * Describes the weekly report to the plugin host; the view sits behind a dynamic import, so
 * reading the manifest does not load the view's code.
 */
import { CalendarCheck } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'weekly-report',
  name: '주간보고',
  description: '주차별 업무 보고 — 작성·제출·조직 가시화',
  version: '0.1.0',
  category: 'work',
  icon: <CalendarCheck size={14} />,
  permissions: ['storage.local', 'storage.sync', 'storage.shared', 'messenger.publish'],
  view: onDemand(async () => (await import('./WeeklyReportView')).WeeklyReportView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  customHeader: true,
  publishesTo: 'weekly-reports',
}
