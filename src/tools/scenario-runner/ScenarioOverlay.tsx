import { NotYetBuilt } from '~/foundation/not-yet-built'

export function ScenarioOverlay() {
  return <NotYetBuilt />
}
