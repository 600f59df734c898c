import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { ProjectRecord } from '~/platform/bridge/namespaces/projects'

interface ProjectInfoAsideProps {
  project: ProjectRecord
  collapsed: boolean
  onToggleCollapse(): void
  /** Fills the area and does not fold. */
  fullWidth?: boolean
}

export function ProjectInfoAside(_: ProjectInfoAsideProps) {
  return <NotYetBuilt />
}
