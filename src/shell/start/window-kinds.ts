import type { ComponentType } from 'react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { MainWindowRouter } from './MainWindowRouter'

/**
 * Which window a page is, by the beginning of its location hash. What follows a "?" in the hash is read by the window
 * itself.
 */
const windowKinds: [prefix: string, window: ComponentType][] = [
  ['#rtsp-player', onDemand(async () => (await import('~/devices/windows/camera/CameraPlayerWindow')).CameraPlayerWindow)],
  ['#rtsp-grid', onDemand(async () => (await import('~/devices/windows/camera/CameraGridWindow')).CameraGridWindow)],
  ['#niimbot-editor', onDemand(async () => (await import('~/devices/windows/label/LabelDesignerWindow')).LabelDesignerWindow)],
  ['#voice-call-active', onDemand(async () => (await import('~/calls/voice-call/VoiceCallWindow')).VoiceCallWindow)],
  ['#voice-call-launcher', onDemand(async () => (await import('~/calls/voice-call/VoiceCallLauncher')).VoiceCallLauncher)],
  ['#screen-share-sender', onDemand(async () => (await import('~/calls/screen-share/ScreenShareSenderWindow')).ScreenShareSenderWindow)],
  ['#screen-share-viewer', onDemand(async () => (await import('~/calls/screen-share/ScreenShareViewerWindow')).ScreenShareViewerWindow)],
  ['#scratchpad', onDemand(async () => (await import('~/tools/windows/memo/ScratchpadWindow')).ScratchpadWindow)],
  ['#slide-viewer', onDemand(async () => (await import('~/tools/windows/slides/SlideDeckViewer')).SlideDeckViewer)],
  ['#toast-stack', onDemand(async () => (await import('~/shell/notices/ToastStackWindow')).ToastStackWindow)],
  ['#app-window', onDemand(async () => (await import('~/shell/app-window/AppViewWindow')).AppViewWindow)],
]

/** The main window, unless the hash names another kind. */
export function windowForHash(hash: string): ComponentType {
  return windowKinds.find(([prefix]) => hash.startsWith(prefix))?.[1] ?? MainWindowRouter
}
