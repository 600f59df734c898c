import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { AndroidMirrorPayload } from '~/platform/bridge/card-records'

export function AndroidMirrorMessageCard(_props: { mirror: AndroidMirrorPayload; onOpen(): void }) {
  return <NotYetBuilt />
}
