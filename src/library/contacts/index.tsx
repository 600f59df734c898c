/*
 * Describes the contacts plugin as plain data; the view is imported inside the onDemand callback,
 * so that reading the manifest does not load the view with it.
 */
import { Contact } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'contacts',
  name: '주소록',
  description: '통합 연락처 관리 — 수동 등록·메일 자동수집·외부 가져오기/내보내기',
  version: '1.0.0',
  category: 'work',
  icon: <Contact size={14} />,
  permissions: [],
  view: onDemand(async () => (await import('./ContactsView')).ContactsView),
  apiVersion: '1.0',
  defaultEnabled: true,
  customHeader: true,
  publishesTo: 'tools',
}
