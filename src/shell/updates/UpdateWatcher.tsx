import { NotYetBuilt } from '~/foundation/not-yet-built'

export function UpdateWatcher() {
  return <NotYetBuilt />
}
