import { tellNamesakes } from '~/foundation/people/namesakes'
import type { AppState, DirectConversation } from '~/foundation/store/state'

type Peer = Pick<DirectConversation, 'peer_tag' | 'display_name'>

const personOf = ({ peer_tag, display_name }: Peer) => ({ user_tag: peer_tag, display_name })

/** Tells apart those with whom the user has direct conversations. */
export function tellPeersApart(state: Pick<AppState, 'directConversations' | 'aliases' | 'profiles'>): (peer: Peer) => string {
  const tagOfNamesake = tellNamesakes(state, state.directConversations.map(personOf))
  return (peer) => tagOfNamesake(personOf(peer))
}
