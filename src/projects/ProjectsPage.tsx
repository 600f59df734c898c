import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function ProjectsPage() {
  return <NotYetBuilt title="진행 프로젝트" />
}
