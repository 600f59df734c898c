import type { Channel } from '../../people/types'

export interface ChannelChange {
  action:
    | 'channel_created'
    | 'initial_member'
    | 'member_added'
    | 'member_removed'
    | 'channel_archived'
    | 'channel_unarchived'
    | 'visibility_public'
    | 'visibility_private'
    | 'history_full'
    | 'history_since_join'
    | 'channel_renamed'
  by: string
  at: number
  /** Whom a change of members concerns. */
  target?: string
  /** The old and the new name. */
  before?: string
  after?: string
}

/** What must have happened to a channel that exists when the sandbox starts. */
export function changesOfThePast(channel: Channel): ChannelChange[] {
  const by = channel.createdBy
  const arrivals = [...channel.members]
    .filter(([tag]) => tag !== by)
    .map(([target, { joinedAt }]): ChannelChange => {
      const isFounder = joinedAt <= channel.createdAt
      return { action: isFounder ? 'initial_member' : 'member_added', by, at: joinedAt, target }
    })
    .sort((one, other) => one.at - other.at)
  const changes: ChannelChange[] = [{ action: 'channel_created', by, at: channel.createdAt }, ...arrivals]
  if (channel.archivedAt) changes.push({ action: 'channel_archived', by: channel.archivedBy ?? by, at: channel.archivedAt })
  return changes
}
