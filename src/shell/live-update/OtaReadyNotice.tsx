import { NotYetBuilt } from '~/foundation/not-yet-built'

export function OtaReadyNotice() {
  return <NotYetBuilt />
}
