import { type ComponentType, useEffect, useState } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { loadAhead } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { followOwnSettings } from '~/foundation/store/own-settings'
import { forgetUser } from '~/foundation/store/user-change'
import { BootSplashBrand } from '../about/BootSplashBrand'
import { listenForZoomKeys } from '../layout/shortcuts'
import { restoreZoom } from '../zoom'
import { StartFailed } from './StartFailed'
import { useStart } from './use-start'
import { windowOnDemand } from './window-on-demand'

const SignedOutCard = windowOnDemand(async () => (await import('~/shell/app-window/SignedOutCard')).SignedOutCard)

/** Much of what a window shows asks the store for the server, its token and who the user is. */
async function readUser(): Promise<void> {
  useAppStore.getState().setSettings(await api.getSettings())
}

/**
 * A `windowOnDemand` with something of the user's, whose settings are in the store before it shows anything. It closes when
 * they are signed out, and ends what it was doing also where the host leaves it open.
 */
export function userWindow<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  const Content = windowOnDemand(load)
  return function UserWindow(props: Props) {
    const [isSignedOut, setIsSignedOut] = useState(false)
    const [startState, startAgain] = useStart(readUser)
    useEffect(() => {
      loadAhead(Content)
      restoreZoom()
      return listenForZoomKeys()
    }, [])
    useEffect(followOwnSettings, [])
    useSubscription(api.onLoggedOut, () => {
      setIsSignedOut(true)
      forgetUser()
      window.close()
    })
    if (isSignedOut) return <SignedOutCard />
    if (startState === 'running') return <BootSplashBrand />
    if (startState === 'failed') return <StartFailed onRetry={startAgain} />
    return <Content {...props} />
  }
}
