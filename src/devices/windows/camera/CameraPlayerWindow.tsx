import { NotYetBuilt } from '~/foundation/not-yet-built'

export function CameraPlayerWindow() {
  return <NotYetBuilt title="카메라" />
}
