/*
 * Describes the member and permission console to the plugin host. The view is handed over as a
 * function around a dynamic import, so this module has no static import of the console's code.
 */
import { UserCog } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'org-admin',
  name: '조직 · 권한 관리',
  description: '회원 · 팀 · 그룹 · 역할 · 권한(IAM) 중앙 관리 콘솔',
  version: '1.0.0',
  category: 'work',
  icon: <UserCog size={14} />,
  permissions: [],
  view: onDemand(async () => (await import('./OrgAdminView')).OrgAdminView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  requiredPermission: 'menu.org-admin.view',
}
