/*
 * Maps the location hash of a page to the component that fills its window. Each table entry pairs
 * a hash prefix with a component wrapped by `userWindow`, which loads the user's settings first
 * and reacts to sign-out, or by plain `windowOnDemand`, which does neither. The wrappers run once,
 * when the module loads, so repeated lookups give the same component and React keeps its state.
 */
import type { ComponentType } from 'react'
import { MainWindowRouter } from './MainWindowRouter'
import { userWindow } from './user-window'
import { windowOnDemand } from './window-on-demand'

/**
 * Which window a page is, by the beginning of its location hash. What follows a "?" in the hash is read by the window
 * itself.
 */
const windowKinds: [prefix: string, window: ComponentType][] = [
  ['#rtsp-player', userWindow(async () => (await import('~/devices/windows/camera/CameraPlayerWindow')).CameraPlayerWindow)],
  ['#rtsp-grid', userWindow(async () => (await import('~/devices/windows/camera/CameraGridWindow')).CameraGridWindow)],
  ['#niimbot-editor', userWindow(async () => (await import('~/devices/windows/label/LabelDesignerWindow')).LabelDesignerWindow)],
  ['#voice-call-active', userWindow(async () => (await import('~/calls/voice-call/VoiceCallWindow')).VoiceCallWindow)],
  ['#voice-call-launcher', userWindow(async () => (await import('~/calls/voice-call/VoiceCallLauncher')).VoiceCallLauncher)],
  ['#screen-share-sender', userWindow(async () => (await import('~/calls/screen-share/ScreenShareSenderWindow')).ScreenShareSenderWindow)],
  ['#screen-share-viewer', userWindow(async () => (await import('~/calls/screen-share/ScreenShareViewerWindow')).ScreenShareViewerWindow)],
  ['#scratchpad', windowOnDemand(async () => (await import('~/tools/windows/memo/ScratchpadWindow')).ScratchpadWindow)],
  ['#slide-viewer', windowOnDemand(async () => (await import('~/tools/windows/slides/SlideDeckViewer')).SlideDeckViewer)],
  ['#toast-stack', windowOnDemand(async () => (await import('~/shell/notices/ToastStackWindow')).ToastStackWindow)],
  ['#app-window', windowOnDemand(async () => (await import('~/shell/app-window/AppViewWindow')).AppViewWindow)],
]

/** The main window, unless the hash names another kind. */
export function windowForHash(hash: string): ComponentType {
  // The first matching prefix wins, so a prefix that begins with another one has to stand before
  // it. "#rtsp-grid?x=1" starts with "#rtsp-grid" and gives that window; an empty hash matches no
  // entry and falls through to the main window.
  return windowKinds.find(([prefix]) => hash.startsWith(prefix))?.[1] ?? MainWindowRouter
}
