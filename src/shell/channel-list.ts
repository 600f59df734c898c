import { directInboxKey } from '~/foundation/conversations/conversation-keys'
import type { AppSettings, ChannelRecord } from '~/platform/bridge/records'

const isSubscribed = (channel: ChannelRecord) => channel.subscription?.subscribed === true

/** Where a user lands who has no last location. */
interface StartLocation {
  conversation: string
  /** Someone who may join channels but has none is shown what there is. */
  browse: boolean
}

export function defaultLocation(channels: ChannelRecord[], userKind: AppSettings['user_kind'] | undefined): StartLocation {
  const first = channels.find(isSubscribed)
  return { conversation: first?.slug ?? directInboxKey, browse: !first && userKind !== 'external' }
}

/** The channels that Command or Control and a digit open, in the order of their digits. */
export function channelsByDigit(channels: ChannelRecord[]): ChannelRecord[] {
  const pinnedFirst = (channel: ChannelRecord) => (channel.subscription?.pinned ? 0 : 1)
  const place = (channel: ChannelRecord) => channel.subscription?.sort_order ?? 0
  return channels
    .filter((channel) => isSubscribed(channel) && !channel.archived && channel.kind !== 'project')
    .sort((a, b) => pinnedFirst(a) - pinnedFirst(b) || place(a) - place(b))
}
