/*
 * Mounts the app-wide notices, cards and watchers as siblings that take no props and decide for
 * themselves when to appear. Two hooks run beside them for as long as this is mounted, one of them
 * turning calendar reminders from the host into announcements. The two update prompts join only in
 * the phone shell.
 */
import { announceReminder } from '~/calendar/page/reminders'
import { useSubscription } from '~/foundation/async/use-subscription'
import { KitLanguage } from '~/foundation/i18n/kit-texts'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { UserCard } from '~/foundation/people/UserCard'
import { ToastViewport } from '~/foundation/toast/ToastViewport'
import { isPhoneShell } from '~/platform/bridge/host'
import { AboutOverlay } from '~/shell/about/AboutOverlay'
import { AppUpdateGate } from '~/shell/live-update/AppUpdateGate'
import { OtaReadyNotice } from '~/shell/live-update/OtaReadyNotice'
import { NewVersionNotice } from '~/shell/updates/NewVersionNotice'
import { UpdateWatcher } from '~/shell/updates/UpdateWatcher'
import { useWorldClockUser } from '~/shell/window-effects'

const PendingSignNoticesBanner = onDemand(
  async () => (await import('~/requests/cards/signing/PendingSignNoticesBanner')).PendingSignNoticesBanner,
  'piece',
)
/**
 * Loaded through a dynamic import, like the banner above, so its code stays out of the chunk that
 * holds this component.
 */
const ScenarioOverlay = onDemand(async () => (await import('~/tools/scenario-runner/ScenarioOverlay')).ScenarioOverlay, 'piece')

/** What may appear over the whole main window at any time. */
export function Overlays() {
  useWorldClockUser()
  // The handler is a module function, so its identity stays the same from render to render.
  useSubscription(api.onCalendarReminder, announceReminder)
  return (
    <>
      <KitLanguage>
        <ToastViewport />
      </KitLanguage>
      <AboutOverlay />
      <UpdateWatcher />
      <NewVersionNotice />
      <PendingSignNoticesBanner />
      <UserCard />
      <ScenarioOverlay />
      {isPhoneShell && (
        <>
          <AppUpdateGate />
          <OtaReadyNotice />
        </>
      )}
    </>
  )
}
