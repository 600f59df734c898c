/*
 * Declares the mDNS browser as a plugin; its view sits behind a dynamic import, so reading the
 * manifest does not by itself load the view's code.
 */
import { Rss } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'mdns-browser',
  name: 'mDNS 서비스 발견',
  description: 'Bonjour/Avahi 서비스 (HTTP·프린터·CCTV 등) 자동 탐지',
  version: '0.1.0',
  category: 'network',
  icon: <Rss size={14} />,
  permissions: ['network.scan', 'storage.local'],
  view: onDemand(async () => (await import('./MdnsBrowserView')).MdnsBrowserView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
