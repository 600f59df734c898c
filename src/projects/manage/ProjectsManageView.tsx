import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { useLocale } from '~/foundation/i18n/provider'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import { openInAppWindow } from '~/foundation/window/app-window'
import type { ProjectRecord } from '~/platform/bridge/tool-records/projects'
import { ProjectInfoAside } from '../info/ProjectInfoAside'
import { projectOfChannel } from '../service'
import { ConversationFrame } from '../shared/manage/ConversationFrame'
import { projectListWidth, useFrameLayout } from '../shared/manage/frame-layout'
import { type PageMode, ProjectsModeSwitch } from '../shared/ProjectsModeSwitch'
import { useStoredCollapse } from '../shared/stored-choice'
import { useProjectsT } from '../texts/use-projects-t'
import { ProjectListColumn } from './ProjectListColumn'
import { useProjectList } from './use-project-list'

const projectInfoCollapsedKey = 'projects.infoCollapsed'
const projectWideMinWidth = 1040
const projectNarrowMaxWidth = 700
const fullHeaderMinWidth = 540
/** The English labels are longer, and would cut the title short. */
const modeLabelsMinWidth = { ko: fullHeaderMinWidth, en: 640 }

/** A project that was chosen on the dashboard. */
export interface ProjectOpenRequest {
  slug: string
  seq: number
}

interface ProjectsManageViewProps {
  mode: PageMode
  onModeChange(mode: PageMode): void
  openRequest: ProjectOpenRequest | null
  onOpenConsumed(): void
}

/** Whoever opens a project follows its channel from then on. The conversation can be read without that, so a failure is ignored. */
function enterChannel(slug: string): void {
  useAppStore.getState().openChannelInPlace(slug)
  api
    .subscribeChannel(slug)
    .then(loadChannels)
    .catch(() => undefined)
}

export function ProjectsManageView({ mode, onModeChange, openRequest, onOpenConsumed }: ProjectsManageViewProps) {
  const t = useProjectsT()
  const { locale } = useLocale()
  const list = useProjectList()
  const [frameRef, layout] = useFrameLayout(projectWideMinWidth, projectNarrowMaxWidth)
  const [isCollapsed, toggleCollapsed] = useStoredCollapse(projectInfoCollapsedKey)
  const [project, setProject] = useState<ProjectRecord | null>(null)

  function open(chosen: ProjectRecord | undefined) {
    // Also drops a request that is still looking for its project: the user has chosen another.
    onOpenConsumed()
    const slug = chosen?.channel_slug
    if (!slug || (!layout.isWide && openInAppWindow('project', slug))) return
    setProject(chosen)
    enterChannel(slug)
  }

  useLoad(
    list.isWaiting ? null : openRequest,
    async ({ slug }) => list.projects.find(({ channel_slug }) => channel_slug === slug) ?? projectOfChannel(slug),
    { onLoaded: open, onFailure: onOpenConsumed },
  )

  const isBeside = project !== null && layout.isWide
  const listWidth = isBeside ? projectListWidth : layout.width
  return (
    <ConversationFrame
      frameRef={frameRef}
      layout={layout}
      firstTab="chat"
      infoLabel={t('projects.info')}
      onClose={() => setProject(null)}
      list={
        <ProjectListColumn
          list={list}
          openCode={project?.project_code}
          compact={listWidth < fullHeaderMinWidth}
          modeSwitch={<ProjectsModeSwitch mode={mode} onChange={onModeChange} compact={listWidth < modeLabelsMinWidth[locale]} />}
          onOpen={open}
        />
      }
      open={
        project && {
          code: project.project_code,
          slug: project.channel_slug,
          info: (
            <ProjectInfoAside project={project} fullWidth={layout.isTabbed} collapsed={isCollapsed} onToggleCollapse={toggleCollapsed} />
          ),
        }
      }
    />
  )
}
