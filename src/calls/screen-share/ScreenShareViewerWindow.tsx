import { NotYetBuilt } from '~/foundation/not-yet-built'

export function ScreenShareViewerWindow() {
  return <NotYetBuilt title="화면 공유" />
}
