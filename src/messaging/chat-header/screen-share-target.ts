/*
 * Turns a conversation into what the sender window needs and a name to show for it, and tells
 * whether this host can send a screen at all.
 */
import { hostCapabilities } from '~/platform/bridge/host'

export interface SharingConversation {
  isDm: boolean
  dmPeer: string | null
  dmPeerName: string
  conversationKey: string
  channel: { name: string } | undefined
}

export type ScreenShareTarget = Parameters<typeof api.screenShare.openSender>[0]

/** With whom a screen is shared from here; null without anybody. */
export function screenShareTarget({ isDm, dmPeer, dmPeerName, conversationKey }: SharingConversation): ScreenShareTarget | null {
  // Outside a direct conversation the key doubles as the channel's slug; an empty key means there
  // is nobody to share with.
  if (!isDm) return conversationKey ? { channel_slug: conversationKey } : null
  return dmPeer ? { peer_tag: dmPeer, peer_name: dmPeerName } : null
}

export function screenShareTargetLabel({ isDm, dmPeer, dmPeerName, conversationKey, channel }: SharingConversation): string {
  // An empty name falls through as well: a peer without a name is shown by tag.
  return isDm ? dmPeerName || dmPeer || '' : channel?.name || conversationKey
}

/**
 * Sending takes place in a window of its own, so support for several windows is required too.
 */
export function canShareScreen(): boolean {
  return hostCapabilities.screenShareSend && hostCapabilities.multiWindow && Boolean(api.screenShare?.openSender)
}
