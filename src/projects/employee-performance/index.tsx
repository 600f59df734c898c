/*
 * Registers the performance view as a beta plugin that is on by default; its root component is
 * imported inside the function given to `onDemand`, not with this manifest.
 */
import { Trophy } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'employee-performance',
  name: '직원 성과 관리',
  description: '활동 기반 성과 분석 · OKR/KPI 평가 · AI 종합의견',
  version: '1.0.0',
  category: 'work',
  icon: <Trophy size={14} />,
  permissions: [],
  view: onDemand(async () => (await import('./PerformancePluginRoot')).PerformancePluginRoot),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
