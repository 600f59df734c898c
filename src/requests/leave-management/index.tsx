/*
 * Declares the leave plugin's manifest, whose view sits behind a dynamic import, so that listing
 * the plugin does not load the code of its screens.
 */
import { TreePalm } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'leave-management',
  name: '연차·휴가',
  description: '전사 휴가 달력 · 연차/월차 관리 · 유급휴가 신청·승인 · 엑셀 내보내기',
  version: '1.0.0',
  category: 'work',
  icon: <TreePalm size={14} />,
  permissions: [],
  view: onDemand(async () => (await import('./LeaveManagementView')).LeaveManagementView),
  apiVersion: '1.0',
  defaultEnabled: true,
  platforms: ['desktop', 'web'],
}
