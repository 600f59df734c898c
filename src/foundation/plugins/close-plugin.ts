import { useAppStore } from '~/foundation/store/app-store'
import { appWindowRequest } from '~/foundation/window/app-window'

/** Closes the open tool. Its own window goes with it; one that was opened from a conversation, as by a card, gives it back. */
export function closePlugin(): void {
  const isToolWindow = appWindowRequest?.kind === 'plugin' || appWindowRequest?.kind === 'mail'
  if (isToolWindow) window.close()
  else useAppStore.getState().setCurrentPlugin(null)
}
