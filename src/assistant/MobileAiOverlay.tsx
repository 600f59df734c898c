import { NotYetBuilt } from '~/foundation/not-yet-built'

export function MobileAiOverlay() {
  return <NotYetBuilt />
}
