/*
 * Describes the voice call plugin to the app; its view is imported only on demand, so reading the
 * manifest does not load the view's code.
 */
import { Phone } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'voice-call',
  name: '음성통화',
  description: '음성통화(1:1·그룹) — 통화 녹음 저장 · 통화 중 초대',
  version: '0.2.0',
  category: 'work',
  icon: <Phone size={14} />,
  permissions: ['storage.local', 'messenger.publish'],
  view: onDemand(async () => (await import('./VoiceCallPluginView')).VoiceCallPluginView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
