import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { DocRequestPayload } from '~/platform/bridge/card-records'

export function DocRequestCard(_props: { docRequest: DocRequestPayload }) {
  return <NotYetBuilt />
}
