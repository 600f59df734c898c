import type { AppSettings, ChannelRecord } from '~/platform/bridge/records'
import { isSubscribed } from '../browse/channel-lists'

/** What the panel offers a user. The server is the judge: it may still refuse. */
export interface ChannelRights {
  rename: boolean
  changeVisibility: boolean
  changeHistory: boolean
  /** And restore. */
  archive: boolean
  leave: boolean
  addMembers: boolean
  /** Everybody but themselves. */
  removeMembers: boolean
  inviteGuests: boolean
  /** Notifications, pin and priority, and the addresses for other systems. */
  ownSettings: boolean
  editTags: boolean
  /** To make a sales proposal of it, or see which one it became. */
  propose: boolean
}

export function channelRights(channel: ChannelRecord, user: Pick<AppSettings, 'user_tag' | 'user_kind'> | null): ChannelRights {
  const isOpen = !channel.archived
  const isCreator = Boolean(channel.created_by) && channel.created_by === user?.user_tag
  const isInternal = user?.user_kind !== 'external'
  const isMember = isSubscribed(channel)
  return {
    rename: isMember && isOpen && isOffered('renameChannel'),
    changeVisibility: isCreator && isOpen && isOffered('setChannelVisibility'),
    changeHistory: isCreator && isOpen && channel.visibility === 'private' && isOffered('setChannelHistoryVisibility'),
    archive: isCreator,
    leave: isMember,
    addMembers: isInternal && isMember && isOpen,
    removeMembers: isCreator && isOpen,
    inviteGuests: isInternal && isMember && isOpen,
    ownSettings: isMember && isOpen,
    editTags: isOpen,
    propose: isInternal && isOpen && (!channel.kind || channel.kind === 'channel'),
  }
}

/** Older desktop hosts lack some of these. */
function isOffered(operation: 'renameChannel' | 'setChannelVisibility' | 'setChannelHistoryVisibility'): boolean {
  return typeof api[operation] === 'function'
}
