import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { ScreenSharePayload } from '~/platform/bridge/card-records'

export function ScreenShareMessageCard(_props: { share: ScreenSharePayload; isOwnShareDevice: boolean; onOpen(): void }) {
  return <NotYetBuilt />
}
