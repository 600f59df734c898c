/*
 * Declares the approval plugin: its texts, icon and defaults, and two views that are each wrapped
 * in `onDemand` around a dynamic import, so this manifest doesn't import them statically.
 */
import { FileCheck } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'approval',
  name: '전자결재',
  description: '사내 전자결재 — 기안·상신·결재(순차/합의)·수신참조. 결재함과 채널 카드 인라인 결재.',
  version: '0.1.0',
  category: 'work',
  icon: <FileCheck size={14} />,
  permissions: [],
  view: onDemand(async () => (await import('./ApprovalsView')).ApprovalsView),
  settingsView: onDemand(async () => (await import('./ai/settings/ApprovalSettings')).ApprovalSettings),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
