import { listOf, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'

const readParticipant = recordOf({
  user_tag: textOf,
  device_id: textOf,
  display_name: '',
  /** "" for a device that called before a roster named it. */
  joined_at: '',
})

/** One device in a room. */
export type CallParticipant = Read<typeof readParticipant>

export const readRoster = listOf(readParticipant)

/** Names one device of one user. Of two devices in a room, the one with the lower key calls the other. */
export const peerKey = ({ user_tag, device_id }: Pick<CallParticipant, 'user_tag' | 'device_id'>) => `${user_tag}#${device_id}`
