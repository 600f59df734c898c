import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function OpsStatusIcons() {
  return <NotYetBuilt />
}
