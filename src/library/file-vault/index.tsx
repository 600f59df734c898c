import { FolderLock } from 'lucide-react'
import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'file-vault',
  name: '파일함',
  description: '개인 파일 보관 + 단일소스 채널 공유 · 버전 관리',
  version: '1.0.0',
  category: 'work',
  icon: <FolderLock size={14} />,
  permissions: ['network.fetch'],
  view: () => <NotYetBuilt title="파일함" />,
  apiVersion: '1.0',
  defaultEnabled: true,
  hidden: true,
}
