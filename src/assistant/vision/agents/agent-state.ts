import type { PluginContext } from '~/foundation/plugins/context'
import { type Recommendation, recommendVisionItems } from '../briefing/recommend'
import { listVisionItems } from '../data/items'
import { listVisionProjects } from '../data/projects'
import { nowIso, type VisionItem, type VisionProject } from '../data/records'

interface ProjectSummary {
  total: number
  done: number
  in_progress: number
  /** In whole percent. */
  progress_avg: number
}

/** The whole roadmap, as other programs read it. */
interface AgentState {
  version: 1
  updated_at: string
  active_agent: true
  projects: VisionProject[]
  items: VisionItem[]
  summary: { by_project: Record<string, ProjectSummary>; next_recommended: Recommendation[] }
}

const mostRecommended = 5

function summarise(items: VisionItem[]): ProjectSummary {
  const count = (status: VisionItem['status']) => items.filter((item) => item.status === status).length
  return {
    total: items.length,
    done: count('done'),
    in_progress: count('in_progress'),
    progress_avg: Math.round(items.reduce((sum, { progress }) => sum + progress, 0) / items.length),
  }
}

export async function buildAgentState(ctx: PluginContext): Promise<AgentState> {
  const [projects, items] = await Promise.all([listVisionProjects(ctx), listVisionItems(ctx)])
  const projectIds = new Set(items.map(({ project_id }) => project_id))
  const summaryOf = (id: string) => summarise(items.filter(({ project_id }) => project_id === id))
  return {
    version: 1,
    updated_at: nowIso(),
    active_agent: true,
    projects,
    items,
    summary: {
      by_project: Object.fromEntries([...projectIds].map((id) => [id, summaryOf(id)])),
      next_recommended: recommendVisionItems({ items }, mostRecommended),
    },
  }
}
