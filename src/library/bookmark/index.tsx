/*
 * Declares the plugin's manifest for the host. The view module is imported only inside the
 * callback given to onDemand, so reading the manifest does not by itself load BookmarksView.
 */
import { Bookmark } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'bookmark',
  name: '북마크',
  description: '북마크 등록·관리, 그룹, FTS 검색, 팀 공유 인벤토리.',
  version: '0.1.0',
  category: 'utility',
  icon: <Bookmark size={14} />,
  permissions: ['storage.local', 'storage.shared', 'shell.open', 'network.fetch'],
  view: onDemand(async () => (await import('./BookmarksView')).BookmarksView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
