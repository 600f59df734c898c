import { deliverMessage, lateEchoMs } from '~/foundation/conversations/deliver-message'
import { onUserChange } from '~/foundation/store/user-change'
import type { PluginPost } from '~/platform/bridge/namespaces/plugins'

/** A tool that waits no longer than this tells its user that the post has failed. */
export const publishLimitMs = 15_000

/** Posts on their way, and those that arrived after their failure was told: another try must not post them again. */
const posted = new Map<string, Promise<unknown>>()
onUserChange(() => posted.clear())

/** Somebody who posts the same tomorrow means it. */
function rememberArrived(posting: string, delivery: Promise<unknown>): void {
  posted.set(posting, delivery)
  setTimeout(() => posted.get(posting) === delivery && posted.delete(posting), lateEchoMs)
}

/** Another try uploads its files anew, so their addresses tell nothing. */
const postingOf = (pluginId: string, channel: string, { attachments, ...post }: PluginPost) =>
  JSON.stringify([pluginId, channel, post, attachments?.map(({ name, size }) => [name, size])])

/** Posts a plugin's message. One whose echo has come is posted, whatever the answer says. */
export async function publishOnce(pluginId: string, channel: string, post: PluginPost): Promise<void> {
  const posting = postingOf(pluginId, channel, post)
  const begun = Date.now()
  const delivery =
    posted.get(posting) ??
    deliverMessage(
      { channel, body: post.body, attachments: post.attachments },
      () => rememberArrived(posting, Promise.resolve()),
      ({ body }) => api.plugin.publish(pluginId, channel, { ...post, body }),
    )
  posted.set(posting, delivery)
  try {
    await delivery
  } finally {
    posted.delete(posting)
  }
  if (Date.now() - begun >= publishLimitMs) rememberArrived(posting, delivery)
}
