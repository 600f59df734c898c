import { NotYetBuilt } from '~/foundation/not-yet-built'

export function ScreenShareSenderWindow() {
  return <NotYetBuilt title="화면 공유" />
}
