/*
 * Runs a pop-out window from its request to its content. The request is put into the store, the
 * boot reads settings and channels, and the bridge's events then keep that store up to date. What
 * is rendered follows the state of the start first and the signed-in user second.
 */
import { useEffect } from 'react'
import { UserCard } from '~/foundation/people/UserCard'
import { useAppStore } from '~/foundation/store/app-store'
import { ToastViewport } from '~/foundation/toast/ToastViewport'
import { appWindowRequest } from '~/foundation/window/app-window'
import type { AppWindowRequest } from '~/platform/bridge/namespaces/desktop/members'
import { BootSplashBrand } from '~/shell/about/BootSplashBrand'
import { listenForZoomKeys } from '~/shell/layout/shortcuts'
import { MainContent } from '~/shell/layout/views'
import { isSignedIn, markPlatform } from '~/shell/start/boot'
import { StartFailed } from '~/shell/start/StartFailed'
import { useStart } from '~/shell/start/use-start'
import { useNoticesOnReturn, usePerUserStores } from '~/shell/window-effects'
import { restoreZoom } from '~/shell/zoom'
import { VaultLockProvider } from '~/vault/VaultLockProvider'
import { AppWindowProjectPanel } from './AppWindowProjectPanel'
import { AppWindowProposalPanel } from './AppWindowProposalPanel'
import { SignedOutCard } from './SignedOutCard'
import { WindowErrorCard } from './WindowErrorCard'
import { bootAppWindow, openRequestedView } from './window-boot'
import { followBridgeInWindow } from './window-events'
import { useWindowTitle } from './window-title'

/** A window with one conversation, list or tool, beside the main window. */
export function AppViewWindow() {
  // The check has a component of its own because hooks may not be called conditionally: those of
  // RequestedView run once a request is certain.
  if (!appWindowRequest) {
    return <WindowErrorCard title="잘못된 창" text="이 창은 앱 뷰 팝아웃 전용입니다. 창을 닫고 앱에서 다시 열어주세요." />
  }
  return <RequestedView request={appWindowRequest} />
}

interface RequestedViewProps {
  request: Required<AppWindowRequest>
}

function RequestedView({ request }: RequestedViewProps) {
  const isUserKnown = useAppStore((state) => isSignedIn(state.settings))
  const title = useWindowTitle(request)
  const [startState, startAgain] = useStart(() => bootAppWindow(request))

  // The view goes into the store before events are followed. The returned function ends the
  // subscriptions on unmount, or before the effect runs for another request.
  useEffect(() => {
    restoreZoom()
    void markPlatform()
    openRequestedView(request)
    return followBridgeInWindow(request)
  }, [request])
  useEffect(() => {
    document.title = title
  }, [title])
  useEffect(listenForZoomKeys, [])
  usePerUserStores()
  useNoticesOnReturn()

  // The order matters: settings arrive during the boot, so asking for the user first would flash
  // the signed-out card. A boot without a user returns early instead of failing, and so ends at
  // that card and not at the retry.
  if (startState === 'running') return <BootSplashBrand />
  if (startState === 'failed') return <StartFailed onRetry={startAgain} />
  if (!isUserKnown) return <SignedOutCard />
  return (
    <VaultLockProvider>
      <main className="relative flex h-full bg-sheet">
        <WindowContent request={request} />
      </main>
      <ToastViewport />
      <UserCard />
    </VaultLockProvider>
  )
}

/**
 * MainContent reads its subject from the store, where openRequestedView has put it; the two panels
 * also need the slug itself.
 */
function WindowContent({ request: { kind, arg } }: RequestedViewProps) {
  if (kind === 'project') return <AppWindowProjectPanel slug={arg ?? ''} />
  if (kind === 'proposal' || kind === 'pending') return <AppWindowProposalPanel slug={arg ?? ''} lifecycle={kind} />
  return <MainContent />
}
