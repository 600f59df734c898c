import { hostPart } from '~/platform/bridge/host-part'
import type { InstallResult } from '~/platform/bridge/namespaces/desktop/updates'

/** Asks `AdminPasswordInstallDialog` to open. */
export const installAuthEvent = 'parlora:linux-install-auth'

/**
 * Has the host install the downloaded version; when that works, the application restarts. Where installing needs an
 * administrator's password, the dialog for it opens. Every button that installs calls this.
 */
export async function requestInstall(): Promise<InstallResult & { asksPassword: boolean }> {
  const update = hostPart('update')
  const result = await update.installNow()
  const asksPassword = !result.ok && result.needsAuth === true && Boolean(update.installWithPassword)
  if (asksPassword) window.dispatchEvent(new Event(installAuthEvent))
  return { ...result, asksPassword }
}
