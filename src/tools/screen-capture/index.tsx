import { Scan } from 'lucide-react'
import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'screen-capture',
  name: '스크린 캡쳐',
  description: '화면 캡쳐 + 자동 저장 + 갤러리',
  version: '1.0.0',
  category: 'utility',
  icon: <Scan size={14} />,
  permissions: ['storage.local', 'messenger.publish'],
  view: () => <NotYetBuilt title="스크린 캡쳐" />,
  settingsView: () => <NotYetBuilt title="스크린 캡쳐 설정" />,
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  publishesTo: 'tools',
}
