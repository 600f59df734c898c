/*
 * Registers the shared library as a plugin, enabled by default and marked beta; its view is loaded
 * by a dynamic import, which keeps that code out of this module.
 */
import { Library } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'shared-inventory',
  name: '자료실',
  description: '파일·녹음·링크·메모를 한곳에 모아 보관하고, 회사 공용/사람·채널로 공유합니다.',
  version: '0.1.0',
  category: 'work',
  icon: <Library size={14} />,
  permissions: [],
  view: onDemand(async () => (await import('./LibraryView')).LibraryView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
