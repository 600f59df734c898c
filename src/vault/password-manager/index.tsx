/*
 * Describes the password manager to the plugin host. The view's import sits inside a callback, so
 * loading this manifest does not itself load the view's module.
 */
import { KeyRound } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'password-manager',
  name: '비밀번호 관리',
  description: 'Zero-Knowledge 비밀번호 보관·공유',
  version: '1.0.0',
  category: 'security',
  icon: <KeyRound size={14} />,
  permissions: ['clipboard', 'shell.open', 'storage.local'],
  view: onDemand(async () => (await import('./PasswordManagerView')).PasswordManagerView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
