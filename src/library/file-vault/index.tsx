/*
 * Registers the file box as a plugin. Its view is imported only when it is called for, so reading
 * the manifest doesn't load the view's code.
 */
import { FolderLock } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'file-vault',
  name: '파일함',
  description: '개인 파일 보관 + 단일소스 채널 공유 · 버전 관리',
  version: '1.0.0',
  category: 'work',
  icon: <FolderLock size={14} />,
  permissions: ['network.fetch'],
  view: onDemand(async () => (await import('./FileBoxView')).FileBoxView),
  apiVersion: '1.0',
  defaultEnabled: true,
  hidden: true,
}
