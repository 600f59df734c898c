import { StickyNote } from 'lucide-react'
import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { PluginManifest } from '~/foundation/plugins/manifest'

async function openScratchpadWindow(): Promise<void> {
  try {
    await api.plugin.service('scratchpad', 'open-window')
  } catch (failure) {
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
  view: () => <NotYetBuilt title="메모장" />,
  apiVersion: '1.0',
  defaultEnabled: true,
  launchMode: 'window',
  launch: () => void openScratchpadWindow(),
  requiresDesktopHost: true,
  nativeCapabilities: ['multiWindow'],
}
