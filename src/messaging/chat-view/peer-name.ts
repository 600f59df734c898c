import { useEffect } from 'react'
import { useDisplayName } from '~/foundation/people/names'
import { cachedPeerName, rememberPeerName } from '~/foundation/people/peer-names'
import { useAppStore } from '~/foundation/store/app-store'
import type { AppState } from '~/foundation/store/state'

/** The best name known without a profile; empty when there is none but the tag. */
function knownPeerName({ directConversations, messages }: AppState, peer: string): string {
  const listed = directConversations.find((row) => row.peer_tag === peer)?.display_name
  if (listed && listed !== peer) return listed
  const written = () => messages.find((message) => !message.channel_slug && message.sender?.id === peer)?.sender?.display_name
  return cachedPeerName(peer) || written() || ''
}

/** The name of the other person in a direct conversation; empty for a channel. */
export function usePeerName(peer: string | null): string {
  const known = useAppStore((state) => (peer ? knownPeerName(state, peer) : ''))
  const name = useDisplayName(peer, known)
  useEffect(() => {
    if (peer && name !== peer) rememberPeerName(peer, name)
  }, [peer, name])
  return name
}
