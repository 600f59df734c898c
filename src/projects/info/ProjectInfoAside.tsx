import type { ProjectRecord } from '~/platform/bridge/tool-records/projects'
import { InfoAside } from '../shared/manage/InfoAside'
import { useProjectsT } from '../texts/use-projects-t'
import { ProjectFieldTable } from './ProjectFieldTable'
import { ProjectFinanceCard } from './ProjectFinanceCard'
import { ProjectLedgerCard } from './ProjectLedgerCard'
import { ProjectNotes } from './ProjectNotes'

const projectInfoPanelWidth = 300

interface ProjectInfoAsideProps {
  project: ProjectRecord
  collapsed: boolean
  onToggleCollapse(): void
  /** Fills the area and does not collapse. */
  fullWidth?: boolean
}

/** A project's money, fields, ledgers and notes, beside its conversation. */
export function ProjectInfoAside({ project, ...aside }: ProjectInfoAsideProps) {
  const t = useProjectsT()
  const code = project.project_code
  return (
    <InfoAside {...aside} title={t('projects.info')} width={projectInfoPanelWidth}>
      <ProjectFinanceCard project={project} />
      <ProjectFieldTable project={project} />
      <ProjectLedgerCard code={code} />
      <ProjectNotes key={code} code={code} />
    </InfoAside>
  )
}
