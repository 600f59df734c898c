/*
 * Registers the note as a tool that opens in a separate window: launching asks the desktop host's
 * plugin service for it, and the view inside the main window is imported only through a loader.
 */
import { StickyNote } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

/** The note has a window of its own, which the desktop host opens or brings forward. */
async function openScratchpadWindow(): Promise<void> {
  try {
    await api.plugin.service('scratchpad', 'open-window')
  } catch (failure) {
    // The failure ends here, because launch drops the promise and a rejection would go unhandled.
    console.error('[scratchpad] 창 열기 실패', failure)
  }
}

export const manifest: PluginManifest = {
  id: 'scratchpad',
  name: '메모장',
  description: '임시 메모를 적는 간단한 메모장 — 별도 창, 자동 저장.',
  version: '1.0.0',
  category: 'utility',
  icon: <StickyNote size={14} />,
  permissions: [],
  view: onDemand(async () => (await import('./ScratchpadLauncherView')).ScratchpadLauncherView),
  apiVersion: '1.0',
  defaultEnabled: true,
  launchMode: 'window',
  launch: () => void openScratchpadWindow(),
  requiresDesktopHost: true,
  nativeCapabilities: ['multiWindow'],
}
