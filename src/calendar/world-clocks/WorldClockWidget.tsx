import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

interface WorldClockWidgetProps {
  /** Shows the clocks in full; without it the widget opens a panel of its own. */
  onExpand?(): void
}

export function WorldClockWidget(_props: WorldClockWidgetProps) {
  return <NotYetBuilt />
}
