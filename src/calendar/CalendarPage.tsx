import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function CalendarPage() {
  return <NotYetBuilt title="일정" />
}
