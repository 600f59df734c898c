/*
 * Turns stored conversations and channels into one common shape that the share list can draw and
 * the sender can address. Filtering and mapping keep the order they are given; nothing is sorted
 * here.
 */
import { dmKey } from '~/foundation/conversations/conversation-keys'
import { ownChannels } from '~/foundation/pickers/channel-offer'
import type { AppData } from '~/foundation/store/state'

/**
 * The kind decides the address: sending uses peer for a dm and slug for a channel, never the
 * label.
 */
export type ShareTarget = { kind: 'dm'; peer: string; label: string } | { kind: 'channel'; slug: string; label: string }

export const keyOfTarget = (target: ShareTarget): string => (target.kind === 'dm' ? dmKey(target.peer) : target.slug)

/** The conversations whose name or key contains the search text: people as they were last written with, then channels by name. */
export function findShareTargets({ directConversations, channels }: Pick<AppData, 'directConversations' | 'channels'>, search: string) {
  // Spaces around the search and its case do not count: " Dev " finds "devops".
  const wanted = search.trim().toLowerCase()
  const matches = (...texts: string[]) => texts.some((text) => text.toLowerCase().includes(wanted))
  const people = directConversations
    .filter(({ peer_tag, display_name }) => matches(display_name, peer_tag))
    .map(({ peer_tag, display_name }): ShareTarget => ({ kind: 'dm', peer: peer_tag, label: display_name }))
  const open = ownChannels(channels)
    .filter(({ slug, name }) => matches(name, slug))
    .map(({ slug, name }): ShareTarget => ({ kind: 'channel', slug, label: name }))
  return { people, channels: open }
}
