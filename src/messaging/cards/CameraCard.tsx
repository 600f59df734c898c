import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { CameraPayload } from '~/platform/bridge/card-records'

export function CameraCard(_props: { camera: CameraPayload; caption: string }) {
  return <NotYetBuilt />
}
