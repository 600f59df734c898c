import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { onUserChange } from '~/foundation/store/user-change'
import type { PluginPost } from '~/platform/bridge/namespaces/plugins'

/** Posts whose failure was told before their echo came: another try must not post them again. */
const arrivedLate = new Set<string>()
onUserChange(() => arrivedLate.clear())

/** Posts a plugin's message. One whose echo has come is posted, whatever the answer says. */
export async function publishOnce(pluginId: string, channel: string, post: PluginPost): Promise<void> {
  const posting = JSON.stringify([pluginId, channel, post])
  if (arrivedLate.delete(posting)) return
  await deliverMessage(
    { channel, body: post.body, attachments: post.attachments },
    () => arrivedLate.add(posting),
    ({ body }) => api.plugin.publish(pluginId, channel, { ...post, body }),
  )
}
