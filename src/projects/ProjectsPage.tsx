import { NotYetBuilt } from '~/foundation/not-yet-built'

export function ProjectsPage() {
  return <NotYetBuilt title="진행 프로젝트" />
}
