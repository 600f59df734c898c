import type { Context } from '../../../context'
import { channelFeeds } from './channel-feeds'
import { developerGuide } from './developer-guide'
import { outgoingWebhooks } from './outgoing-webhooks'
import { createOutside } from './outside'

/** What other people's systems are told, and what is fetched from them. */
export function routes(context: Context): void {
  const outside = createOutside()
  context.world.onEnd(outside.stop)
  outgoingWebhooks(context, outside)
  channelFeeds(context, outside)
  developerGuide(context)
}
