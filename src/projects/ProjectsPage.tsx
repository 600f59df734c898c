/*
 * Switches between the dashboard and the managed list, and carries a project chosen on the
 * dashboard over to the list. Choosing one records an open request, opens its channel in the app
 * store and changes the mode. The list view receives the request together with a callback that
 * clears it.
 */
import { useRef, useState } from 'react'
import { useAppStore } from '~/foundation/store/app-store'
import type { ProjectRecord } from '~/platform/bridge/tool-records/projects'
import { ProjectsDashboard } from './dashboard/ProjectsDashboard'
import { type ProjectOpenRequest, ProjectsManageView } from './manage/ProjectsManageView'
import { type PageMode, pageModes } from './shared/ProjectsModeSwitch'
import { useStoredChoice } from './shared/stored-choice'

const projectsModeKey = 'projects.mode'

/** The company's projects: their figures, or their list with each one's conversation. */
export function ProjectsPage() {
  const [mode, setMode] = useStoredChoice(projectsModeKey, pageModes)
  const [openRequest, setOpenRequest] = useState<ProjectOpenRequest | null>(null)
  const requestCount = useRef(0)

  // A change by hand drops any request still waiting, so that returning to the list does not hand
  // over an old project.
  function changeMode(next: PageMode) {
    setOpenRequest(null)
    setMode(next)
  }

  // A project without a slug is ignored. The counter sets repeated requests apart: opening the
  // same slug twice gives `seq` 1, then 2. The mode is set directly, since `changeMode` would
  // clear the request just made.
  function openProject({ channel_slug: slug }: ProjectRecord) {
    if (!slug) return
    requestCount.current += 1
    setOpenRequest({ slug, seq: requestCount.current })
    useAppStore.getState().openChannelInPlace(slug)
    setMode('manage')
  }

  if (mode === 'dashboard') return <ProjectsDashboard mode={mode} onModeChange={changeMode} onOpenProject={openProject} />
  return <ProjectsManageView mode={mode} onModeChange={changeMode} openRequest={openRequest} onOpenConsumed={() => setOpenRequest(null)} />
}
