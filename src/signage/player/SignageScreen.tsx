/*
 * Finds out where this device plays from and then hands over to the player. The settings in the
 * store are used if they hold a connection at the first rendering; otherwise they are requested,
 * and a waiting notice stands until they name one. Leaving takes a confirmation and then saves the
 * personal display mode.
 */
import { MonitorPlay } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { useAppStore } from '~/foundation/store/app-store'
import { saveOwnSettings } from '~/foundation/store/own-settings'
import type { AppSettings } from '~/platform/bridge/records'
import { SignagePlayer } from './SignagePlayer'
import type { Connection } from './service'

/** This device as a screen, in place of the messenger. */
export function SignageScreen() {
  const settings = useAppStore((state) => state.settings)
  // A screen goes on with what it started with.
  const [atStart] = useState(() => connectionOf(settings))
  // Without a key there is nothing to ask for. A missing connection becomes `null`, which keeps
  // the notice on screen.
  const asked = useLoad(atStart ? null : 'connection', async () => connectionOf(await api.getSettings()) ?? null)
  const { data: appVersion } = useLoad('app-version', async () => (await api.getAppInfo()).version)
  const exit = useAction(async () => {
    // Declining ends here: nothing is saved and the player goes on.
    if (!(await askConfirmation({ title: '사이니지 모드를 종료하고 개인 모드로 돌아갈까요?', confirmLabel: '종료' }))) return
    await saveOwnSettings({ display_mode: 'personal' })
  })

  const connection = atStart ?? asked.data
  if (!connection) {
    return (
      <main className="fixed inset-0 flex flex-col items-center justify-center gap-4 bg-black text-white/75">
        <MonitorPlay size={48} strokeWidth={1.25} aria-hidden="true" />
        <p role="status">서버 연결 정보를 불러오는 중…</p>
      </main>
    )
  }
  return (
    <SignagePlayer
      {...connection}
      orientation={settings?.signage_orientation}
      displayNameFallback={settings?.signage_label || undefined}
      appVersion={appVersion}
      onExit={() => exit.run()}
    />
  )
}

/** Nothing until both the server and the sign-in are known. */
function connectionOf(settings: Partial<AppSettings> | null): Connection | undefined {
  const { server_url, client_token } = settings ?? {}
  return server_url && client_token ? { base: server_url.replace(/\/$/, ''), token: client_token } : undefined
}
