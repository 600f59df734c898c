/*
 * Follows incoming calls for as long as it is mounted and renders a modal for the current invite,
 * or nothing when there is none. The follower writes the invite into state, and the modal's
 * answers go back to that same follower.
 */
import { useEffect, useRef, useState } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { callLeft, saveCallHistory } from './history/save-call-history'
import { IncomingCallModal } from './incoming/IncomingCallModal'
import { followIncomingCalls, type IncomingInvite } from './incoming/incoming-calls'

/** Shows whoever calls, over the whole main window, and keeps the calls whose own windows were closed. */
export function IncomingCallController() {
  const [invite, setInvite] = useState<IncomingInvite | null>(null)
  // Kept in a ref since the handlers need the follower but no render depends on it; before the
  // effect has run they do nothing.
  const calls = useRef<ReturnType<typeof followIncomingCalls>>(undefined)
  useEffect(() => {
    calls.current = followIncomingCalls(setInvite)
    return calls.current.close
  }, [])
  useSubscription(callLeft.listen, saveCallHistory)

  if (!invite) return null
  return (
    <IncomingCallModal
      call_id={invite.room_id}
      caller_tag={invite.host_tag}
      caller_name={invite.host_name}
      channel_slug={invite.channel_slug}
      participants_count={invite.participants_count}
      onAccept={() => void calls.current?.accept()}
      onReject={() => calls.current?.reject()}
    />
  )
}
