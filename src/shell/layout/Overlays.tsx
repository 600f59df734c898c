import { MobileAiOverlay } from '~/assistant/MobileAiOverlay'
import { IncomingCallController } from '~/calls/voice-call/IncomingCallController'
import { UserCard } from '~/foundation/people/UserCard'
import { ToastViewport } from '~/foundation/toast/ToastViewport'
import { isPhoneShell, isWebBuild } from '~/platform/bridge/host'
import { PendingSignNoticesBanner } from '~/requests/cards/PendingSignNoticesBanner'
import { AboutOverlay } from '~/shell/about/AboutOverlay'
import { AppUpdateGate } from '~/shell/live-update/AppUpdateGate'
import { OtaReadyNotice } from '~/shell/live-update/OtaReadyNotice'
import { NewVersionNotice } from '~/shell/updates/NewVersionNotice'
import { UpdateWatcher } from '~/shell/updates/UpdateWatcher'
import { ScenarioOverlay } from '~/tools/scenario-runner/ScenarioOverlay'

/** What may appear over the whole main window at any time. */
export function Overlays() {
  return (
    <>
      <ToastViewport />
      <AboutOverlay />
      <UpdateWatcher />
      <NewVersionNotice />
      <PendingSignNoticesBanner />
      <IncomingCallController />
      <UserCard />
      <ScenarioOverlay />
      {isWebBuild && <MobileAiOverlay />}
      {isPhoneShell && (
        <>
          <AppUpdateGate />
          <OtaReadyNotice />
        </>
      )}
    </>
  )
}
