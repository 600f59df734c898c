import { NotYetBuilt } from '~/foundation/not-yet-built'

export function CalendarPage() {
  return <NotYetBuilt title="일정" />
}
