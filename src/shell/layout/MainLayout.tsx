import { useEffect, useLayoutEffect, useState } from 'react'
import { MobileAiOverlay } from '~/assistant/MobileAiOverlay'
import { recordVisits } from '~/channels/recent/record-visits'
import { ChannelSidebar } from '~/channels/sidebar/ChannelSidebar'
import { KitLanguage } from '~/foundation/i18n/kit-texts'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { useIsNarrow } from '~/foundation/window/viewport'
import { isWebBuild } from '~/platform/bridge/host'
import { usePushTaps } from '~/shell/notices/push-taps'
import { Later } from '~/shell/start/later'
import { VaultLockProvider } from '~/vault/VaultLockProvider'
import { listenForShortcuts } from './shortcuts'
import { MainContent } from './views'
import { WindowFrame } from './WindowFrame'

const CreateChannelDialog = onDemand(async () => (await import('~/channels/create/CreateChannelDialog')).CreateChannelDialog, 'dialog')
const SettingsDialog = onDemand(async () => (await import('~/shell/settings/SettingsDialog')).SettingsDialog, 'dialog')
const IncomingCallController = onDemand(
  async () => (await import('~/calls/voice-call/IncomingCallController')).IncomingCallController,
  'piece',
)
const Overlays = onDemand(async () => (await import('./Overlays')).Overlays, 'piece')

/** The signed-in user's window: sidebar and content, side by side or one at a time, and what lies over them. */
export function MainLayout() {
  const isNarrow = useIsNarrow()
  const [isCreateOpen, setIsCreateOpen] = useState(false)
  const [isSettingsOpen, setIsSettingsOpen] = useState(false)
  // A key is heard as soon as there is something to see.
  useLayoutEffect(() => listenForShortcuts(() => setIsSettingsOpen(true)), [])
  useEffect(recordVisits, [])
  usePushTaps()

  const sidebar = (
    <KitLanguage>
      <ChannelSidebar
        onOpenBrowser={() => useAppStore.getState().setView('browse')}
        onOpenCreate={() => setIsCreateOpen(true)}
        onOpenSettings={() => setIsSettingsOpen(true)}
        fullWidth={isNarrow}
      />
    </KitLanguage>
  )
  return (
    <VaultLockProvider>
      <WindowFrame sidebar={sidebar} content={<MainContent />} />

      {isCreateOpen && <CreateChannelDialog onClose={() => setIsCreateOpen(false)} />}
      {isSettingsOpen && <SettingsDialog onClose={() => setIsSettingsOpen(false)} />}
      {/* At once: it waits for a press that may come early. */}
      {isWebBuild && <MobileAiOverlay />}

      {/* At once: a call that comes before it is there rings nobody. */}
      {!isWebBuild && <IncomingCallController />}
      <Later>
        <Overlays />
      </Later>
    </VaultLockProvider>
  )
}
