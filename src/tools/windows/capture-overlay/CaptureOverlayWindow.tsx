import { NotYetBuilt } from '~/foundation/not-yet-built'

export interface CaptureOverlayWindowProps {
  displayId: string
  sessionId: string
}

export function CaptureOverlayWindow(_: CaptureOverlayWindowProps) {
  return <NotYetBuilt />
}
