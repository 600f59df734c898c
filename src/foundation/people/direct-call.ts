interface DirectCall {
  peer_user_tag: string
  peer_display_name?: string | null
  channel_slug?: string | null
}

/** Opens a call window that invites one person. Fails where the host has no voice calls. */
export function startDirectCall({ peer_user_tag, peer_display_name, channel_slug }: DirectCall): Promise<unknown> {
  return api.voiceCall.openWindow({
    room_id: crypto.randomUUID(),
    role: 'host',
    channel_slug,
    invitees: [peer_user_tag],
    invitee_names: [peer_display_name ?? ''],
  })
}
