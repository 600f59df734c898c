import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function CameraGridWindow() {
  return <NotYetBuilt title="카메라" />
}
