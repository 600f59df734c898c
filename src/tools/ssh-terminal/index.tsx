import { SquareTerminal } from 'lucide-react'
import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'ssh-terminal',
  name: 'SSH 터미널',
  description: 'SSH 서버에 연결하는 터미널',
  version: '1.0.0',
  category: 'developer',
  icon: <SquareTerminal size={14} />,
  permissions: ['network.fetch', 'storage.local', 'clipboard', 'shell.open'],
  view: () => <NotYetBuilt title="SSH 터미널" />,
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
