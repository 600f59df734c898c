import { useEffect, useState } from 'react'
import type { ProjectRecord } from '~/platform/bridge/namespaces/projects'
import { ProjectInfoAside } from '~/projects/info/ProjectInfoAside'
import { MainContent } from '~/shell/layout/views'

/** A project's conversation with its information beside it. */
export function AppWindowProjectPanel({ slug }: { slug: string }) {
  const project = useProject(slug.replace(/^project-/, ''))
  const [isCollapsed, setIsCollapsed] = useState(false)
  return (
    <>
      <MainContent />
      {project !== null && (
        <ProjectInfoAside project={project} collapsed={isCollapsed} onToggleCollapse={() => setIsCollapsed(!isCollapsed)} />
      )}
    </>
  )
}

/** Null until it is known; the conversation is of use without it. */
function useProject(code: string): ProjectRecord | null {
  const [project, setProject] = useState<ProjectRecord | null>(null)
  useEffect(() => {
    let isWanted = true
    const load = async () => {
      const answer = await api.projects.detail(code)
      if (isWanted) setProject(answer.project ?? null)
    }
    load().catch(() => undefined)
    return () => {
      isWanted = false
    }
  }, [code])
  return project
}
