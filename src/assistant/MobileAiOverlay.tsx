import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function MobileAiOverlay() {
  return <NotYetBuilt />
}
