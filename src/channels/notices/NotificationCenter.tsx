import { NotYetBuilt } from '~/foundation/not-yet-built'

export function NotificationCenter() {
  return <NotYetBuilt title="알림" />
}
