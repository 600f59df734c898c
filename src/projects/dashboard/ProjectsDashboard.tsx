/*
 * Loads the project figures for a chosen year and shows them under tabs for executives, the team
 * and the user's own projects. The year and a reload counter form the key of the main load, the
 * proposal figures follow the counter alone, and the personal list waits until its tab is opened.
 * The loaded `exec_view` goes into the choice of tabs. `body` then picks one view, with loading,
 * failure and an empty total checked before any tab.
 */
import { FolderKanban } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { DashboardErrorState } from '~/foundation/dashboard/DashboardErrorState'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { Page } from '~/foundation/kit/page/Page'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { ProjectRecord } from '~/platform/bridge/tool-records/projects'
import { projectListLimit } from '../manage/list-rules'
import { loadPages } from '../manage/load-pages'
import { ProjectMetricsPanel } from '../metrics/ProjectMetricsPanel'
import { loadProposalStats } from '../proposals/service'
import { projectsApi, type Year } from '../service'
import { DashboardBody } from '../shared/dashboard/DashboardBody'
import { DashboardHeader } from '../shared/dashboard/DashboardHeader'
import { useDashboardTab } from '../shared/dashboard/dashboard-tab'
import { FilterDropdown } from '../shared/FilterDropdown'
import { type PageMode, ProjectsModeSwitch } from '../shared/ProjectsModeSwitch'
import { useProjectsT } from '../texts/use-projects-t'
import { MyProjectsList } from './MyProjectsList'
import { ProjectsExecOverview } from './ProjectsExecOverview'
import { ProjectsTeamOverview } from './ProjectsTeamOverview'

const projectDashTabKey = 'projects.dashTab'

interface ProjectsDashboardProps {
  mode: PageMode
  onModeChange(mode: PageMode): void
  onOpenProject(project: ProjectRecord): void
}

/** All of them, since their figures are added up. */
async function fetchMyProjects(_key: 'mine', signal: AbortSignal) {
  // Goes on until a page reports no `has_more`; with the first page alone, the count and the sum
  // in `MyProjectsList` would be too low.
  const list = await loadPages({ mine: true, limit: projectListLimit }, ({ has_more }) => !has_more, signal)
  return list.projects
}

export function ProjectsDashboard({ mode, onModeChange, onOpenProject }: ProjectsDashboardProps) {
  const t = useProjectsT()
  const [year, setYear] = useState<Year>(null)
  const [years, setYears] = useState<number[]>([])
  // Part of the load keys and handed to the metrics panel, so raising it asks for the same year's
  // figures again.
  const [reloads, setReloads] = useState(0)
  const reload = () => setReloads(reloads + 1)

  const {
    data: stats,
    error,
    isLoading,
  } = useLoad({ year, reloads }, (key) => projectsApi.stats(key.year), {
    keepPrevious: true,
    // Only the answer for all years fills the picker, so choosing 2024 does not take the other
    // years off the list. `map` makes a new array, which lets `sort` run without reordering the
    // loaded data; 2023, 2025, 2024 become 2025, 2024, 2023.
    onLoaded: ({ byYear }) => {
      if (year === null) setYears(byYear.map((entry) => entry.year).sort((a, b) => b - a))
    },
  })
  // The year is not in this key, so picking another one leaves the proposal figures alone.
  const proposals = useLoad(reloads, loadProposalStats, { keepPrevious: true })

  const tabs = useDashboardTab(projectDashTabKey, stats?.exec_view)
  const [hasShownMine, setHasShownMine] = useState(false)
  // State is set while rendering, which React allows as long as a condition ends it; here the flag
  // itself does. It never goes back to false, so the key below stays `mine` after the user has
  // moved to another tab.
  if (tabs.tab === 'mine' && !hasShownMine) setHasShownMine(true)
  const mine = useLoad(hasShownMine ? 'mine' : null, fetchMyProjects)

  function body() {
    // The loading text is only for the first time: `keepPrevious` holds the older figures, and
    // they stay on screen while new ones are fetched.
    if (isLoading && !stats) return <Loading text={t('projects.loading')} />
    if (error !== undefined) return <DashboardErrorState error={error} onRetry={reload} />
    // Absent figures and a total of zero both end here, so the tabs below have projects to show.
    if (!stats?.total) {
      return (
        <EmptyState
          icon={<FolderKanban size={20} />}
          title={t('projects.dashboard.empty')}
          description={t('projects.dashboard.emptyDesc')}
        />
      )
    }
    if (tabs.tab === 'team') return <ProjectsTeamOverview stats={stats} />
    // A failure of the personal list stays within its own tab and retries only that load.
    if (tabs.tab === 'mine' && mine.error !== undefined) return <DashboardErrorState error={mine.error} onRetry={mine.reload} />
    if (tabs.tab === 'mine') return <MyProjectsList fetched={mine.data} onOpenProject={onOpenProject} />
    // Without this check, having no tab would fall through to the executives' view, which is the
    // last case left.
    if (tabs.tab === null) return null
    // A failed proposal load passes undefined, even if older figures are still held. That takes
    // away one section and leaves the project figures standing.
    return (
      <ProjectsExecOverview
        stats={stats}
        proposalStats={proposals.error === undefined ? proposals.data : undefined}
        metricsPanel={<ProjectMetricsPanel year={year} reloadKey={reloads} />}
        onOpenProject={onOpenProject}
      />
    )
  }

  // The tab is the key of the body, so React mounts a new one at each change of tab and no local
  // state passes from one view to the next.
  return (
    <Page>
      <DashboardHeader icon={<FolderKanban />} title={t('projects.title')} tabs={tabs}>
        {(compact) => (
          <>
            <DashboardYearPicker value={year} years={years} onChange={setYear} />
            <RefreshButton label={t('projects.dashboard.refresh')} loading={isLoading} onClick={reload} />
            <ProjectsModeSwitch mode={mode} onChange={onModeChange} compact={compact} />
          </>
        )}
      </DashboardHeader>
      <DashboardBody key={tabs.tab}>{body()}</DashboardBody>
    </Page>
  )
}

/**
 * Stays hidden until the figures for all years have brought at least one year to choose.
 */
function DashboardYearPicker({ value, years, onChange }: { value: Year; years: readonly number[]; onChange(year: Year): void }) {
  const t = useProjectsT()
  if (years.length === 0) return null
  return (
    <FilterDropdown
      label={t('projects.filterYear')}
      hidesLabel
      closesOnResize
      allLabel={t('projects.dashboard.yearAll')}
      options={years.map((year) => ({ value: year, label: String(year) }))}
      value={value}
      onChange={onChange}
    />
  )
}
