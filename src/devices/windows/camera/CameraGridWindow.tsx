import { NotYetBuilt } from '~/foundation/not-yet-built'

export function CameraGridWindow() {
  return <NotYetBuilt title="카메라" />
}
