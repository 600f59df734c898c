import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function ScratchpadWindow() {
  return <NotYetBuilt title="메모장" />
}
