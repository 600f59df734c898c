import { useEffect, useState } from 'react'
import { keepEarlyCalls } from '~/calls/voice-call/incoming/early-calls'
import { forgetEndedRecordings } from '~/devices/rtsp-player/playing/running-recordings'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { roomModeOf, tellRoomAddress } from '~/foundation/window/room-mode'
import { isPhoneShell, isWebBuild } from '~/platform/bridge/host'
import { clearClipboardForOthers } from '~/vault/clipboard-heir'
import { BootSplashBrand } from './about/BootSplashBrand'
import { followBridge } from './events/bridge-events'
import { followDays } from './events/new-day'
import { followOtherWindows } from './events/other-windows'
import { LoadingSkeleton } from './layout/LoadingSkeleton'
import { MainLayout } from './layout/MainLayout'
import { useOpenSettings } from './settings/open-settings'
import { boot, bootAfterSignIn, isSignedIn, markPlatform } from './start/boot'
import { StartFailed } from './start/StartFailed'
import { useStart } from './start/use-start'
import { windowOnDemand } from './start/window-on-demand'
import { useLastLocation, useNoticesOnReturn, usePerUserStores } from './window-effects'
import { restoreZoom } from './zoom'

const ServerSelectScreen = windowOnDemand(async () => (await import('~/platform/login/ServerSelectScreen')).ServerSelectScreen)
const AppUpdateGate = onDemand(async () => (await import('./live-update/AppUpdateGate')).AppUpdateGate, 'piece')
const MeetingRoomDisplay = windowOnDemand(async () => (await import('~/calls/display/MeetingRoomDisplay')).MeetingRoomDisplay)
const SignageScreen = windowOnDemand(async () => (await import('~/signage/player/SignageScreen')).SignageScreen)

/** So long a connected window without channels counts as still loading. */
const firstListMs = 3000
/** The skeleton stays a moment after a sign-in, so that the layout does not build up before the user's eyes. */
const settleMs = 250

async function afterSignIn(setIsEntering: (entering: boolean) => void, setSettledUser: (userTag: string | null) => void): Promise<void> {
  setIsEntering(true)
  try {
    setSettledUser(await bootAfterSignIn())
  } finally {
    setTimeout(() => setIsEntering(false), settleMs)
  }
}

/** Whether the first channel list has had its time, which begins once somebody is signed in and connected. */
function useHasAwaitedList(): boolean {
  const isAwaited = useAppStore(({ settings, connection }) => isSignedIn(settings) && connection === 'connected')
  const [hasAwaited, setHasAwaited] = useState(false)
  useEffect(() => {
    if (!isAwaited) return
    const timer = setTimeout(() => setHasAwaited(true), firstListMs)
    return () => {
      clearTimeout(timer)
      setHasAwaited(false)
    }
  }, [isAwaited])
  return hasAwaited
}

/**
 * The layout, after a skeleton for as long as the first channel list may still come. Once there it stays, whatever becomes of
 * list and connection: somebody may be writing in it.
 */
function SignedInLayout({ hasAwaitedList }: { hasAwaitedList: boolean }) {
  const mayComeYet = useAppStore((state) => !state.channels.length && state.connection === 'connected') && !hasAwaitedList
  const [hasBegun, setHasBegun] = useState(!mayComeYet)
  if (!hasBegun && !mayComeYet) setHasBegun(true)
  return hasBegun ? <MainLayout /> : <LoadingSkeleton />
}

/**
 * What one screen for a whole room shows instead of the layout. Whoever chooses it in the settings also names the room there,
 * so it waits until they are closed.
 */
function useRoomMode(): 'display' | 'signage' | null {
  const mode = useAppStore((state) => roomModeOf(state.settings))
  const isChoosing = useOpenSettings((state) => state.isOpen)
  return isChoosing ? null : mode
}

/** The main window: starts it, keeps it in step with the host, and decides what it shows. */
export function AppShell() {
  const [isEntering, setIsEntering] = useState(false)
  /** Whose first location stands; only then is it worth saving. */
  const [settledUser, setSettledUser] = useState<string | null>(null)
  const isUserKnown = useAppStore((state) => isSignedIn(state.settings))
  const hasAwaitedList = useHasAwaitedList()
  const roomMode = useRoomMode()
  const [startState, startAgain] = useStart(async () => {
    await boot()
    setSettledUser(useAppStore.getState().settings?.user_tag || null)
  })

  useEffect(() => {
    restoreZoom()
    void markPlatform()
    if (!isWebBuild) {
      keepEarlyCalls()
      forgetEndedRecordings()
    }
    return followBridge({ onTransitionToMain: () => setIsEntering(true) })
  }, [])
  useEffect(tellRoomAddress, [])
  useEffect(followOtherWindows, [])
  useEffect(followDays, [])
  // Not in the layout: when a user signs out, that goes and the vault's window closes.
  useEffect(clearClipboardForOthers, [])
  usePerUserStores()
  useNoticesOnReturn()
  useLastLocation(settledUser)
  useEffect(() => {
    if (roomMode) api.dismissAllToasts?.()
  }, [roomMode])

  if (startState === 'running') return <BootSplashBrand />
  if (startState === 'failed') return <StartFailed onRetry={startAgain} />
  if (isEntering) return <LoadingSkeleton />
  if (!isUserKnown) {
    return (
      <>
        <ServerSelectScreen onDone={() => void afterSignIn(setIsEntering, setSettledUser)} />
        {isPhoneShell && <AppUpdateGate gateOnly />}
      </>
    )
  }
  if (roomMode) return roomMode === 'display' ? <MeetingRoomDisplay /> : <SignageScreen />
  return <SignedInLayout hasAwaitedList={hasAwaitedList} />
}
