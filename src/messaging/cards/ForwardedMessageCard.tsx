import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { ForwardPayload } from '~/platform/bridge/card-records'

export function ForwardedMessageCard(_props: { forward: ForwardPayload; comment: string }) {
  return <NotYetBuilt />
}
