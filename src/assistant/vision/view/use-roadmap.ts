import { useRef, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { toggled } from '~/foundation/kit/choices/toggled'
import type { PluginContext } from '~/foundation/plugins/context'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { errorMessage } from '~/platform/bridge/errors'
import { listVisionItems } from '../data/items'
import { listVisionProjects } from '../data/projects'
import type { VisionItem, VisionProject } from '../data/records'
import { ensureVisionSchema } from '../data/schema'
import { seedVisionData } from '../seed/seed'
import { projectToOpen } from './figures'

const lastProjectKey = 'plugin.vision.lastProject'

const startSteps = { schema: ensureVisionSchema, seed: seedVisionData }

/** What fails here is only logged: whatever there is can still be shown. */
async function prepare(ctx: PluginContext): Promise<void> {
  for (const [name, step] of Object.entries(startSteps)) {
    try {
      await step(ctx)
    } catch (failure) {
      ctx.log.error(`vision: ${name}`, errorMessage(failure))
    }
  }
}

async function readRoadmap(ctx: PluginContext) {
  const [projects, items] = await Promise.all([listVisionProjects(ctx), listVisionItems(ctx)])
  return { projects, items }
}

interface Place {
  projectId?: string
  itemId?: string
  ticked: readonly string[]
}

const nowhere: Place = { ticked: [] }
const noProjects: VisionProject[] = []
const noItems: VisionItem[] = []

export type Roadmap = ReturnType<typeof useRoadmap>

/** The projects and items as last read, and where the user stands among them. */
export function useRoadmap(ctx: PluginContext) {
  const isPrepared = useRef(false)
  const [place, setPlace] = useState(nowhere)

  /** Another project begins with nothing ticked, and with no open item but the one it was opened for. */
  function openProject(projectId: string, itemId?: string) {
    writeLocal(lastProjectKey, projectId)
    setPlace({ ...nowhere, projectId, itemId })
  }
  const load = useLoad(
    'roadmap',
    async () => {
      if (!isPrepared.current) await prepare(ctx)
      const read = await readRoadmap(ctx)
      isPrepared.current = true
      return read
    },
    {
      onLoaded({ projects }) {
        const project = projectToOpen(projects, place.projectId, readLocal(lastProjectKey))
        if (!project) setPlace(nowhere)
        else if (project.id !== place.projectId) openProject(project.id)
      },
      onFailure: (failure) => ctx.log.warn('vision: reload failed', errorMessage(failure)),
    },
  )
  const { projects, items } = load.data ?? { projects: noProjects, items: noItems }

  return {
    projects,
    /** Of every project. */
    items,
    isLoading: load.isLoading,
    isRead: load.data !== undefined,
    /** Why it could not be read. What was read before is still there. */
    error: load.error,
    reload: load.reload,
    refresh: load.refresh,
    project: projects.find(({ id }) => id === place.projectId),
    itemId: place.itemId,
    ticked: place.ticked,
    openProject,
    select: (itemId: string | undefined) => setPlace((now) => ({ ...now, itemId })),
    /** Opens the item's project too where that is another one. */
    openItem(id: string) {
      const projectId = items.find((item) => item.id === id)?.project_id
      const isElsewhere = projectId !== place.projectId && projects.some((project) => project.id === projectId)
      if (projectId !== undefined && isElsewhere) openProject(projectId, id)
      else setPlace((now) => ({ ...now, itemId: id }))
    },
    tick: (id: string) => setPlace((now) => ({ ...now, ticked: toggled(now.ticked, id) })),
    clearTicks: () => setPlace((now) => ({ ...now, ticked: nowhere.ticked })),
  }
}
