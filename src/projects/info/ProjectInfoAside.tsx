import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import type { ProjectRecord } from '~/platform/bridge/tool-records/projects'
import { projectsApi, projectsSynced } from '../service'
import { InfoAside } from '../shared/manage/InfoAside'
import { useProjectsT } from '../texts/use-projects-t'
import { ProjectFieldTable } from './ProjectFieldTable'
import { ProjectFinanceCard } from './ProjectFinanceCard'
import { ProjectLedgerCard } from './ProjectLedgerCard'
import { ProjectNotes } from './ProjectNotes'

const projectInfoPanelWidth = 300

interface ProjectInfoAsideProps {
  /** As it was opened; the panel reads it anew. */
  project: ProjectRecord
  collapsed: boolean
  onToggleCollapse(): void
  /** Fills the area and does not collapse. */
  fullWidth?: boolean
}

/** A project's money, fields, ledgers and notes, beside its conversation. */
export function ProjectInfoAside({ project: opened, ...aside }: ProjectInfoAsideProps) {
  const t = useProjectsT()
  const code = opened.project_code
  const detail = useLoad(code, projectsApi.detail)
  useSubscription(projectsSynced.listen, detail.refresh)
  const project = detail.data?.project ?? opened
  return (
    <InfoAside {...aside} title={t('projects.info')} width={projectInfoPanelWidth}>
      <ProjectFinanceCard project={project} />
      <ProjectFieldTable project={project} />
      <ProjectLedgerCard detail={detail} />
      <ProjectNotes key={code} code={code} />
    </InfoAside>
  )
}
