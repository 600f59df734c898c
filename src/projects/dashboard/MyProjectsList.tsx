/*
 * Shows the projects of the person named in the settings, with their number, how many are in
 * progress and the sum of their order amounts. The fetched records go through `ownProjects` first,
 * and both figures and rows are taken from that one result, so they agree. Missing records, a
 * missing name and an empty result each end the render early, in that order.
 */
import { FolderKanban, User } from 'lucide-react'
import { formatKrw } from '~/foundation/dashboard/formats'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { useAppStore } from '~/foundation/store/app-store'
import type { ProjectRecord } from '~/platform/bridge/tool-records/projects'
import { DashboardRow } from '../shared/dashboard/DashboardRow'
import { MyWork } from '../shared/dashboard/MyWork'
import { ContractPill, ProgressPill } from '../status-pills'
import { useProjectsT } from '../texts/use-projects-t'
import { isInProgressStatus, ownProjects } from './figures'

interface MyProjectsListProps {
  /** Undefined while they are on their way. */
  fetched: readonly ProjectRecord[] | undefined
  onOpenProject(project: ProjectRecord): void
}

export function MyProjectsList({ fetched, onOpenProject }: MyProjectsListProps) {
  const t = useProjectsT()
  const name = useAppStore((state) => state.settings?.display_name)
  if (!fetched) return <Loading text={t('projects.loading')} />
  // `ownProjects` may have to compare this name with `pm` and `manager`, so an absent or empty one
  // stops here, even if the server has marked the records.
  if (!name) return <EmptyState icon={<User size={20} />} title={t('projects.dashboard.noName')} />
  // One record with `is_mine` set, even to false, makes this return everything fetched; otherwise
  // the name decides.
  const projects = ownProjects(fetched, name)
  if (projects.length === 0) {
    return (
      <EmptyState
        icon={<User size={20} />}
        title={t('projects.dashboard.myEmpty')}
        description={t('projects.dashboard.myEmptyDesc', { name })}
      />
    )
  }

  // The status only has to contain 진행, so 진행완료 counts as in progress too.
  const inProgress = projects.filter(({ progress_status }) => isInProgressStatus(progress_status))
  // An amount of zero leaves its row blank but still enters the sum: 300, 0 and 200 make 500.
  const amount = projects.reduce((sum, { order_amount }) => sum + order_amount, 0)
  return (
    <MyWork
      icon={<FolderKanban size={18} />}
      count={{ label: t('projects.dashboard.myCount'), value: projects.length }}
      underWay={{ label: t('projects.dashboard.myInProgress'), value: inProgress.length }}
      amount={{ label: t('projects.dashboard.myAmount'), value: amount }}
      title={t('projects.dashboard.myProjects')}
      userName={name}
    >
      {projects.map((project) => (
        <DashboardRow
          key={project.project_code}
          code={project.project_code}
          name={project.name}
          amount={project.order_amount > 0 ? formatKrw(project.order_amount) : ''}
          onOpen={() => onOpenProject(project)}
        >
          <ProgressPill status={project.progress_status} />
          <ContractPill status={project.contract_status} />
          <span className="truncate">{project.client}</span>
        </DashboardRow>
      ))}
    </MyWork>
  )
}
