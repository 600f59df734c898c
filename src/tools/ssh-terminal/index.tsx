import { SquareTerminal } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'ssh-terminal',
  name: 'SSH 터미널',
  description: 'SSH 서버에 연결하는 터미널',
  version: '1.0.0',
  category: 'developer',
  icon: <SquareTerminal size={14} />,
  permissions: ['network.fetch', 'storage.local', 'clipboard', 'shell.open'],
  view: onDemand(async () => (await import('./SshTerminalView')).SshTerminalView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
