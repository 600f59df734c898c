import { NotYetBuilt } from '~/foundation/not-yet-built'

export function ScratchpadWindow() {
  return <NotYetBuilt title="메모장" />
}
