import { useEffect, useEffectEvent } from 'react'
import type { Subscribe } from '~/platform/bridge/events'

/**
 * Follows an event for the life of a view, as in `useSubscription(api.onTaskEvent, tasks.refresh)`. It subscribes once and
 * calls the listener of the latest render. A member that the host lacks may be passed as it is.
 */
export function useSubscription<Payload>(subscribe: Subscribe<Payload> | undefined, listener: (payload: Payload) => unknown): void {
  const onEvent = useEffectEvent(listener)
  const start = useEffectEvent(() => subscribe?.((payload) => void onEvent(payload)))
  useEffect(() => start(), [])
}
