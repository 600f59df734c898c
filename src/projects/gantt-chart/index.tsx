/*
 * Describes the plugin to its host, including the right to publish messages. The view is imported
 * on demand, so that reading the manifest does not load the chart.
 */
import { ChartGantt } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'gantt-chart',
  name: '통합 간트',
  description: '리포트포털 연동 + 사내 업무를 한 타임라인으로 · 영향 분석 · AI 조율',
  version: '1.0.0',
  category: 'work',
  icon: <ChartGantt size={14} />,
  permissions: ['messenger.publish'],
  view: onDemand(async () => (await import('./GanttPluginRoot')).GanttPluginRoot),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  hidden: true,
}
