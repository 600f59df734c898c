import { onDemand } from '~/foundation/on-demand/on-demand'
import { UserCard } from '~/foundation/people/UserCard'
import { ToastViewport } from '~/foundation/toast/ToastViewport'
import { isPhoneShell, isWebBuild } from '~/platform/bridge/host'
import { AboutOverlay } from '~/shell/about/AboutOverlay'
import { AppUpdateGate } from '~/shell/live-update/AppUpdateGate'
import { OtaReadyNotice } from '~/shell/live-update/OtaReadyNotice'
import { NewVersionNotice } from '~/shell/updates/NewVersionNotice'
import { UpdateWatcher } from '~/shell/updates/UpdateWatcher'

const IncomingCallController = onDemand(
  async () => (await import('~/calls/voice-call/IncomingCallController')).IncomingCallController,
  'piece',
)
const PendingSignNoticesBanner = onDemand(
  async () => (await import('~/requests/cards/signing/PendingSignNoticesBanner')).PendingSignNoticesBanner,
  'piece',
)
const ScenarioOverlay = onDemand(async () => (await import('~/tools/scenario-runner/ScenarioOverlay')).ScenarioOverlay, 'piece')

/** What may appear over the whole main window at any time. */
export function Overlays() {
  return (
    <>
      <ToastViewport />
      <AboutOverlay />
      <UpdateWatcher />
      <NewVersionNotice />
      <PendingSignNoticesBanner />
      <UserCard />
      <ScenarioOverlay />
      {!isWebBuild && <IncomingCallController />}
      {isPhoneShell && (
        <>
          <AppUpdateGate />
          <OtaReadyNotice />
        </>
      )}
    </>
  )
}
