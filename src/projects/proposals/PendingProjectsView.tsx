import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function PendingProjectsView() {
  return <NotYetBuilt title="대기 프로젝트" />
}
