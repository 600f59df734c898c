import { NotYetBuilt } from '~/foundation/not-yet-built'

export function NewVersionNotice() {
  return <NotYetBuilt />
}
