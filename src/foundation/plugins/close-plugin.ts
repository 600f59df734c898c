import { useAppStore } from '~/foundation/store/app-store'
import { appWindowRequest } from '~/foundation/window/app-window'

/** The tool that this window was opened for. */
function ownTool(): string | null {
  if (appWindowRequest?.kind === 'mail') return 'email'
  return appWindowRequest?.kind === 'plugin' ? appWindowRequest.arg : null
}

/**
 * Closes the open tool. Its own window goes with it; one that was opened from elsewhere, as by a card in a conversation or from
 * another tool, gives that back.
 */
export function closePlugin(): void {
  const { currentPlugin, setCurrentPlugin, setView } = useAppStore.getState()
  const tool = ownTool()
  if (tool && tool === currentPlugin) {
    window.close()
    return
  }
  setCurrentPlugin(tool)
  const { kind } = appWindowRequest ?? {}
  if (kind === 'dm' || kind === 'calendar') setView(kind)
}
