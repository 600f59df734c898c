import { useEffect, useState } from 'react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { ProjectRecord } from '~/platform/bridge/namespaces/projects'
import { MainContent } from '~/shell/layout/views'

const ProjectInfoAside = onDemand(async () => (await import('~/projects/info/ProjectInfoAside')).ProjectInfoAside, 'piece')

/** A project's conversation with its information beside it. */
export function AppWindowProjectPanel({ slug }: { slug: string }) {
  const [project, setProject] = useState<ProjectRecord | null>(null)
  const [isCollapsed, setIsCollapsed] = useState(false)
  useEffect(() => {
    const load = async () => setProject((await api.projects.detail(slug.replace(/^project-/, ''))).project ?? null)
    // The conversation is of use without it.
    load().catch(() => undefined)
  }, [slug])
  return (
    <>
      <MainContent />
      {project !== null && (
        <ProjectInfoAside project={project} collapsed={isCollapsed} onToggleCollapse={() => setIsCollapsed(!isCollapsed)} />
      )}
    </>
  )
}
