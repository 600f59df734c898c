import type { ChannelRecord } from '~/platform/bridge/records'

/** Whether the screen of a meeting room may show the channel: one the user is in, that lives, and that is no project's. */
export function isForRoomDisplay({ subscription, archived, kind }: ChannelRecord): boolean {
  return subscription?.subscribed === true && !archived && kind !== 'project'
}
