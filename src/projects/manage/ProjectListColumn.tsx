import { CheckCheck, FolderKanban, RefreshCw, SearchX, Star } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatTimeAgo } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Button } from '~/foundation/kit/buttons/Button'
import { LongList } from '~/foundation/kit/lists/LongList'
import { PageHeader } from '~/foundation/kit/page/PageHeader'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { useAppStore } from '~/foundation/store/app-store'
import type { ProjectRecord } from '~/platform/bridge/tool-records/projects'
import { useProjectsT } from '../texts/use-projects-t'
import { isFiltered, projectCountsOf, unreadProjects } from './list-rules'
import { ProjectFilters } from './ProjectFilters'
import { ProjectListRow } from './ProjectListRow'
import type { ProjectListState } from './use-project-list'

interface ProjectListColumnProps {
  list: ProjectListState
  openCode: string | undefined
  /** The header has room for icons and the count only. */
  compact: boolean
  modeSwitch: ReactNode
  onOpen(project: ProjectRecord): void
}

export function ProjectListColumn({ list, openCode, compact, modeSwitch, onOpen }: ProjectListColumnProps) {
  const t = useProjectsT()
  const channels = useAppStore((state) => state.channels)
  const unread = useAppStore((state) => state.unreadByChannel)
  const mentions = useAppStore((state) => state.mentionByChannel)
  const counts = projectCountsOf(channels, unread, mentions)
  const { choice, lastSynced, star, sync } = list
  const rows = choice.unreadOnly ? unreadProjects(list.projects, counts, openCode) : list.projects
  const syncedText = useTimeText(() => (lastSynced ? t('projects.lastSynced', { when: formatTimeAgo(lastSynced) }) : ''))
  const count = choice.unreadOnly
    ? t('projects.count', { n: rows.length })
    : t(choice.scope === 'mine' ? 'projects.countMine' : 'projects.count', { n: list.total })

  return (
    <>
      <PageHeader
        icon={<FolderKanban />}
        title={t('projects.title')}
        hidesTitle={compact}
        badge={<span className="shrink-0 text-muted">{count}</span>}
        description={compact ? undefined : syncedText}
      >
        {modeSwitch}
        <Button
          variant="primary"
          size="small"
          aria-label={t('projects.sync')}
          {...tooltip(t('projects.syncHint'))}
          icon={<RefreshCw size={14} />}
          busy={sync.isBusy}
          onClick={() => void sync.run()}
        >
          {!compact && t(sync.isBusy ? 'projects.syncing' : 'projects.sync')}
        </Button>
      </PageHeader>
      <ProjectFilters list={list} unreadChannels={counts.unreadSlugs.length} />
      {list.isWaiting || list.error !== undefined || rows.length === 0 ? (
        <div className="min-h-0 flex-1 overflow-y-auto p-4">
          <ProjectListEmpty list={list} />
        </div>
      ) : (
        <LongList
          label={t('projects.listLabel')}
          items={rows}
          itemKey={(project) => project.project_code}
          revealKey={openCode}
          footer={<ProjectListEnd list={list} />}
        >
          {(project) => (
            <ProjectListRow
              project={project}
              isOpen={project.project_code === openCode}
              isBeside={openCode !== undefined}
              unread={counts.unreadOf(project.channel_slug)}
              mentions={counts.mentionsOf(project.channel_slug)}
              isStarring={star.busyKeys.includes(project.project_code)}
              onOpen={onOpen}
              onStar={star.run}
            />
          )}
        </LongList>
      )}
    </>
  )
}

/** Below the last row: the way to the next page. */
function ProjectListEnd({ list }: { list: ProjectListState }) {
  const t = useProjectsT()
  const { nextPage, has_more, choice, loadMore } = list
  return (
    <div className="@container">
      <div className="flex min-h-3 justify-center @lg:px-5 px-4 *:my-2">
        {nextPage.error !== undefined ? (
          <ErrorStrip text={`${t('projects.loadError')} — ${nextPage.error}`} onRetry={() => void nextPage.reload()} />
        ) : (
          (nextPage.isLoading || (has_more && !choice.unreadOnly)) && (
            <Button busy={nextPage.isLoading} onClick={loadMore}>
              {t('projects.loadMore')}
            </Button>
          )
        )}
      </div>
    </div>
  )
}

/** Says why there are no rows. */
function ProjectListEmpty({ list }: { list: ProjectListState }) {
  const t = useProjectsT()
  const { choice, choose } = list
  if (list.isWaiting || list.nextPage.isLoading) return <Loading text={t('projects.loading')} />
  if (list.error !== undefined) return <ErrorStrip text={`${t('projects.loadError')} — ${list.error}`} onRetry={() => void list.reload()} />
  if (list.nextPage.error !== undefined) return <ProjectListEnd list={list} />
  if (choice.unreadOnly) {
    const action = <Button onClick={() => choose({ unreadOnly: false })}>{t('projects.browseAll')}</Button>
    return <EmptyState icon={<CheckCheck size={20} />} title={t('projects.allRead')} action={action} />
  }
  if (isFiltered(choice)) {
    return <EmptyState icon={<SearchX size={20} />} title={t('projects.emptyFiltered')} description={t('projects.emptyFilteredDesc')} />
  }
  if (choice.scope === 'mine') {
    const action = <Button onClick={() => choose({ scope: 'all' })}>{t('projects.browseAll')}</Button>
    return (
      <EmptyState icon={<Star size={20} />} title={t('projects.emptyMine')} description={t('projects.emptyMineDesc')} action={action} />
    )
  }
  return <EmptyState icon={<FolderKanban size={20} />} title={t('projects.empty')} description={t('projects.emptyDesc')} />
}
