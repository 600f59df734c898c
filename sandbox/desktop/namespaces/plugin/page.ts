/*
 * Lays the process's SQL storage, permissions and services over the plugin bridge that the page
 * already has. Service calls pass through a wrapper here, because a service can't open a window
 * itself: it answers with an order, and the page carries it out.
 */
import type { PluginBridge } from '~/platform/bridge/namespaces/plugins'
import type { PageMembers } from '../../page/members'
import { openWindow } from '../../page/open-window'
import { inProcess, listen } from '../../page/process'
import type { WindowOrder } from '../../process/desktop'

const { sqlExec, sqlQuery, sqlRun } = inProcess<PluginBridge['storage']>('plugin.storage')
const { service: callService, onAndroidSession } = inProcess<PluginBridge>('plugin')

/**
 * The null check comes before `in`, which throws on null, whose typeof is also 'object'.
 */
const isWindowOrder = (answer: unknown): answer is WindowOrder => typeof answer === 'object' && answer !== null && 'opensWindow' in answer

const service: PluginBridge['service'] = async (...call) => {
  const answer = await callService(...call)
  if (!isWindowOrder(answer)) return answer
  const { path, name, width, height } = answer.opensWindow
  openWindow(`/desktop/${path}`, name, { width, height })
  return answer.answer
}

/**
 * The spreads come first so that the members after them win; the remaining storage calls stay as
 * they were.
 */
export const members: PageMembers = ({ plugin }) => ({
  plugin: {
    ...plugin,
    permissions: inProcess('plugin.permissions'),
    storage: { ...plugin.storage, sqlExec, sqlQuery, sqlRun },
    service,
    onEvent: (pluginId, event, callback) => listen(`plugin:${pluginId}:${event}`, callback),
    onAndroidSession,
  },
})
