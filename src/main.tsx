/*
 * Starts the page. The installers and the plugin registration run at module level before anything
 * is rendered, then the URL hash picks the one component that becomes the window. That component
 * is rendered inside the error boundary and the language provider, next to the web overlays or, in
 * the other build, the picture requests. Outside the web build, the host is told afterwards that
 * the screens came up.
 */
import '~/foundation/look/theme.css'
import '~/foundation/look/common-letters'
import '~/foundation/on-demand/prefetch-chunks'
import { createRoot } from 'react-dom/client'
import { I18nProvider } from '~/foundation/i18n/provider'
import { findPlugin, registerPlugins } from '~/foundation/plugins/registry'
import { PictureRequests } from '~/messaging/attachments/PictureRequests'
import { isWebBuild } from '~/platform/bridge/host'
import { installReaders } from '~/platform/bridge/readers/read-api'
import { installWebAdapter } from '~/platform/install'
import { WebImageViewerHost } from '~/shell/image-viewer/WebImageViewerHost'
import { WebToastStack } from '~/shell/notices/WebToastStack'
import { pluginModules } from '~/shell/plugins/modules'
import { keepTokenFromCopies } from '~/shell/start/copied-token'
import { installFailureLogs } from '~/shell/start/failure-logs'
import { RootErrorBoundary } from '~/shell/start/RootErrorBoundary'
import { refuseStrayFiles } from '~/shell/start/stray-files'
import { refuseStrayPresses } from '~/shell/start/stray-presses'
import { windowForHash } from '~/shell/start/window-kinds'

installFailureLogs()
refuseStrayFiles()
refuseStrayPresses()
keepTokenFromCopies()
registerPlugins(pluginModules)
// The adapter gets a promise from `findPlugin`, though the registry answers at once, and the live
// update code is loaded only when `liveUpdate` is called.
installWebAdapter({ findPlugin: async (id) => findPlugin(id), liveUpdate: () => import('~/shell/live-update/live-update') })
installReaders()

/** Tells the desktop host that this bundle of screens came up; a host that does not ask lacks the call. */
async function reportAlive(): Promise<void> {
  await api.rendererOta?.alive?.()
}

const root = document.getElementById('root')
// Stops here with a clear message, and leaves `root` non-null for `createRoot`.
if (!root) throw new Error('The page has no root element')

// What a window is does not change while it lives, so the hash is read once.
const Window = windowForHash(location.hash)
createRoot(root).render(
  <RootErrorBoundary>
    <I18nProvider>
      <Window />

      {isWebBuild ? (
        <>
          <WebImageViewerHost />
          <WebToastStack />
        </>
      ) : (
        <PictureRequests />
      )}
    </I18nProvider>
  </RootErrorBoundary>,
)

if (!isWebBuild) {
  // A frame callback runs before its frame is painted, so the second one gives the first frame a
  // chance to appear. A failed report is dropped and does not disturb the page.
  requestAnimationFrame(() => requestAnimationFrame(() => void reportAlive().catch(() => undefined)))
}
