import type { PluginBridge } from '~/platform/bridge/namespaces/plugins'
import type { PageMembers } from '../../page/members'
import { inProcess, listen } from '../../page/process'

const { sqlExec, sqlQuery, sqlRun } = inProcess<PluginBridge['storage']>('plugin.storage')
const { service, onAndroidSession } = inProcess<PluginBridge>('plugin')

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
