/*
 * Forwards the plugin registry's calls to the process but opens a plugin's window in the page
 * itself. The window's name carries the plugin's id, so different plugins get different names.
 */
import type { PluginsBridge } from '~/platform/bridge/namespaces/plugins'
import type { PageMembers } from '../../page/members'
import { openWindow } from '../../page/open-window'
import { inProcess } from '../../page/process'

const { listInstalled, listMarketplace, installFromRegistry, uninstall } = inProcess<PluginsBridge>('plugins')

async function open(id: string) {
  openWindow(`/desktop/plugins/${encodeURIComponent(id)}`, `plugin:${id}`, { width: 480, height: 360 })
  return { ok: true }
}

export const members: PageMembers = () => ({ plugins: { listInstalled, listMarketplace, installFromRegistry, uninstall, open } })
