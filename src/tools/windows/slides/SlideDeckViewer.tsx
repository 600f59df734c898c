import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function SlideDeckViewer() {
  return <NotYetBuilt title="슬라이드" />
}
