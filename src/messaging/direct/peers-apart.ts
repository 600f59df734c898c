/*
 * Gives `tellApart` the user's direct conversations, the name each person is shown under and their
 * shortened tag as the distinguishing text. The returned function takes one peer, and the side
 * panel joins its result to the name.
 */
import { displayNameOf } from '~/foundation/people/names'
import { shortUserTag } from '~/foundation/people/user-tag'
import type { AppState, DirectConversation } from '~/foundation/store/state'
import { tellApart } from '~/foundation/text/tell-apart'

/**
 * Two fields suffice, so the panel can ask about a peer without holding a whole conversation.
 */
type Peer = Pick<DirectConversation, 'peer_tag' | 'display_name'>

/** Tells apart those with whom the user has direct conversations. */
export const tellPeersApart = (state: Pick<AppState, 'directConversations' | 'aliases' | 'profiles'>): ((peer: Peer) => string) =>
  tellApart<Peer>(
    state.directConversations,
    ({ peer_tag, display_name }) => displayNameOf(state, peer_tag, display_name),
    ({ peer_tag }) => shortUserTag(peer_tag),
  )
