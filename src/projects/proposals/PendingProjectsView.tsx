import { NotYetBuilt } from '~/foundation/not-yet-built'

export function PendingProjectsView() {
  return <NotYetBuilt title="대기 프로젝트" />
}
