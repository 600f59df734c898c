import { NotYetBuilt } from '~/foundation/not-yet-built'

export function DmSidePanel() {
  return <NotYetBuilt />
}
