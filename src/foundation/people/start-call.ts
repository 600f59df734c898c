interface Invitee {
  user_tag: string
  display_name?: string | null
}

interface GroupCall {
  invitees: readonly Invitee[]
  /** The channel that the call belongs to, if any. */
  channel_slug?: string | null
}

/** Opens a call window that invites these people. Fails where the host has no voice calls. */
export async function startGroupCall({ invitees, channel_slug }: GroupCall): Promise<void> {
  if (invitees.length === 0) return
  await api.voiceCall.openWindow({
    room_id: crypto.randomUUID(),
    role: 'host',
    channel_slug,
    invitees: invitees.map(({ user_tag }) => user_tag),
    invitee_names: invitees.map(({ display_name }) => display_name ?? ''),
  })
}

interface DirectCall extends Pick<GroupCall, 'channel_slug'> {
  peer_user_tag: string
  peer_display_name?: string | null
}

export const startDirectCall = ({ peer_user_tag, peer_display_name, channel_slug }: DirectCall): Promise<void> =>
  startGroupCall({ invitees: [{ user_tag: peer_user_tag, display_name: peer_display_name }], channel_slug })
