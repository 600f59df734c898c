/** With whom a screen is shared: a channel, somebody directly, or nobody yet. */
export interface ShareConversation {
  channel_slug: string
  peer_tag: string
  peer_name: string
}

/** From the location hash of the sender's window. */
export function readConversation(hash: string): ShareConversation {
  const query = new URLSearchParams(hash.split('?')[1])
  const field = (name: string) => query.get(name) ?? ''
  return { channel_slug: field('channel_slug'), peer_tag: field('peer_tag'), peer_name: field('peer_name') }
}

export const isWithSomebody = ({ channel_slug, peer_tag }: ShareConversation) => Boolean(channel_slug || peer_tag)

export function conversationLabel({ channel_slug, peer_tag, peer_name }: ShareConversation): string {
  if (peer_tag) return peer_name || peer_tag
  return channel_slug ? `#${channel_slug}` : '대화'
}

/** The fields by which a message, or a presentation, goes to the conversation. */
export const recipientsOf = ({ channel_slug, peer_tag }: ShareConversation) => ({
  channel: channel_slug || undefined,
  peers: peer_tag ? [peer_tag] : undefined,
})
