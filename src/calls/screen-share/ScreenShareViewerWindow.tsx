import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function ScreenShareViewerWindow() {
  return <NotYetBuilt title="화면 공유" />
}
