import { NotYetBuilt } from '~/foundation/not-yet-built'

export function SlideDeckViewer() {
  return <NotYetBuilt title="슬라이드" />
}
