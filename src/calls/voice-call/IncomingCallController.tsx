import { NotYetBuilt } from '~/foundation/not-yet-built'

export function IncomingCallController() {
  return <NotYetBuilt />
}
