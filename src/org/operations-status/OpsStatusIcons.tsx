import { NotYetBuilt } from '~/foundation/not-yet-built'

export function OpsStatusIcons() {
  return <NotYetBuilt />
}
