import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { AckRequestPayload } from '~/platform/bridge/card-records'

export function AckRequestCard(_props: { ackRequest: AckRequestPayload }) {
  return <NotYetBuilt />
}
