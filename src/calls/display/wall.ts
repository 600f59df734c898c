import { isForRoomDisplay } from '~/foundation/conversations/room-display'
import type { AppSettings, ChannelRecord, MessageRecord } from '~/platform/bridge/records'

const longestWall = 200

/** The channel that was chosen for this room, as long as it may be shown; else the first that may. */
export function displayChannel(
  channels: ChannelRecord[],
  settings: Pick<AppSettings, 'display_channel'> | null,
): ChannelRecord | undefined {
  const eligible = channels.filter(isForRoomDisplay)
  return eligible.find(({ slug }) => slug === settings?.display_channel) ?? eligible[0]
}

export function roomLabel(settings: AppSettings | null, channel: ChannelRecord | undefined): string {
  return settings?.room_label?.trim() || channel?.name || '회의실 디스플레이'
}

/** The newest messages of the channel itself, the oldest first. */
export function wallMessages(messages: MessageRecord[], slug: string | undefined): MessageRecord[] {
  return messages
    .filter((message) => message.channel_slug === slug && !message.reply_to_id && !message.deleted_at)
    .sort((a, b) => a.received_at - b.received_at)
    .slice(-longestWall)
}
