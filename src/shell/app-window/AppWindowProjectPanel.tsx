import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { KitLanguage } from '~/foundation/i18n/kit-texts'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { MainContent } from '~/shell/layout/views'

const ProjectInfoAside = onDemand(async () => (await import('~/projects/info/ProjectInfoAside')).ProjectInfoAside, 'piece')

const findProject = async (slug: string) => (await import('~/projects/service')).projectOfChannel(slug)

/** A project's conversation with its information beside it. */
export function AppWindowProjectPanel({ slug }: { slug: string }) {
  // The conversation is of use without it, so a failure shows nothing.
  const project = useLoad(slug, findProject).data
  const [isCollapsed, setIsCollapsed] = useState(false)
  return (
    <KitLanguage>
      <MainContent />
      {project && <ProjectInfoAside project={project} collapsed={isCollapsed} onToggleCollapse={() => setIsCollapsed(!isCollapsed)} />}
    </KitLanguage>
  )
}
