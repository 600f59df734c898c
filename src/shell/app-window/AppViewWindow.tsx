import { NotYetBuilt } from '~/foundation/not-yet-built'

export function AppViewWindow() {
  return <NotYetBuilt title="새 창" />
}
