import { type ComponentType, useEffect, useState } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { announceUserChange } from '~/foundation/store/user-change'
import { listenForZoomKeys } from '../layout/shortcuts'
import { restoreZoom } from '../zoom'
import { windowOnDemand } from './window-on-demand'

const SignedOutCard = windowOnDemand(async () => (await import('~/shell/app-window/SignedOutCard')).SignedOutCard)

/**
 * A `windowOnDemand` with something of the user's. It closes when they are signed out, and ends what it was doing also where
 * the host leaves it open.
 */
export function userWindow<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  const Content = windowOnDemand(load)
  return function UserWindow(props: Props) {
    const [isSignedOut, setIsSignedOut] = useState(false)
    useEffect(() => {
      restoreZoom()
      return listenForZoomKeys()
    }, [])
    useSubscription(api.onLoggedOut, () => {
      setIsSignedOut(true)
      announceUserChange()
      window.close()
    })
    return isSignedOut ? <SignedOutCard /> : <Content {...props} />
  }
}
