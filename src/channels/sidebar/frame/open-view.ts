import { canOpenAppWindow, keepsViewsInPlace } from '~/foundation/window/app-window'
import type { AppWindowKind } from '~/platform/bridge/namespaces/desktop/members'

/** Opens a view in a window of its own where the host has such windows, else in this one; also when the host refuses. */
export function openViewOrPopOut(kind: AppWindowKind, arg: string | null, openInPlace: () => void): void {
  if (canOpenAppWindow() && !keepsViewsInPlace()) void api.openAppWindow?.({ kind, arg }).catch(openInPlace)
  else openInPlace()
}
