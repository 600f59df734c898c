/*
 * Declares the mail plugin's manifest; the view sits behind a dynamic import, so that reading the
 * manifest does not load the code of the main view.
 */
import { Mail } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'email',
  name: '메일',
  description: '외부 이메일(IMAP/SMTP) — 받은편지함·답장·발신',
  version: '1.0.0',
  category: 'work',
  icon: <Mail size={14} />,
  permissions: ['network.fetch', 'shell.open', 'clipboard'],
  view: onDemand(async () => (await import('./main/MailMainView')).MailMainView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
  customHeader: true,
}
