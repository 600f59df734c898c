import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function CameraPlayerWindow() {
  return <NotYetBuilt title="카메라" />
}
