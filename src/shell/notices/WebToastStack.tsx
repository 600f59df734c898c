import { NotYetBuilt } from '~/foundation/not-yet-built'

export function WebToastStack() {
  return <NotYetBuilt />
}
