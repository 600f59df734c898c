import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export interface CaptureOverlayWindowProps {
  displayId: string
  sessionId: string
}

export function CaptureOverlayWindow(_: CaptureOverlayWindowProps) {
  return <NotYetBuilt />
}
