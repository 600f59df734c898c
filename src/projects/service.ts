/*
 * Wraps the global `api.projects` bridge so that callers get typed records. An answer passes
 * through a reader before it is returned, except that of `notes.remove`. The module keeps no
 * project data of its own; it also holds the signal for newer figures and a lookup by channel.
 */
import { createSharedSignal } from '~/foundation/window/window-signal'
import { listOf, mustRead } from '~/platform/bridge/json-fields'
import type { ProjectListQuery } from '~/platform/bridge/namespaces/projects'
import {
  type MetricGrounds,
  type ProjectNote,
  type ProjectRecord,
  readMetricAnalysis,
  readMetricFieldList,
  readProjectDetail,
  readProjectList,
  readProjectMembership,
  readProjectMetrics,
  readProjectNote,
  readProjectStats,
  readProjectSyncResult,
} from '~/platform/bridge/tool-records/projects'

/** Null stands for all years. */
export type Year = number | null

/**
 * All years means leaving the key out, not sending null.
 */
const yearFilter = (year: Year) => (year === null ? {} : { year })

/** The server has newer figures from the ERP. */
export const projectsSynced = createSharedSignal('projects-synced')

/** The bridge's `projects`, with every answer read into its type. */
export const projectsApi = {
  // The query goes to the bridge as it is.
  list: async (query: ProjectListQuery) => mustRead(readProjectList, await api.projects.list(query)),
  detail: async (code: string) => mustRead(readProjectDetail, await api.projects.detail(code)),
  setMembership: async (code: string, mine: boolean) => mustRead(readProjectMembership, await api.projects.setMembership(code, mine)),
  sync: async () => mustRead(readProjectSyncResult, await api.projects.sync()),
  stats: async (year: Year) => mustRead(readProjectStats, await api.projects.stats(yearFilter(year))),

  metrics: async (year: Year) => mustRead(readProjectMetrics, await api.projects.metrics(yearFilter(year))),
  // The year is a plain argument here, so null becomes undefined instead of going through
  // yearFilter.
  metricField: async (input: string, year: Year) => mustRead(readMetricFieldList, await api.projects.metricField(input, year ?? undefined)),
  // A list is read entry by entry with listOf, without mustRead around it; the notes are listed in
  // the same way.
  metricAnalyses: async (key: string, year: Year) => listOf(readMetricAnalysis)(await api.projects.metricAnalyses(key, year ?? undefined)),
  // Unlike the calls above, this one passes null on as the year.
  analyzeMetric: async (key: string, year: Year, grounds: MetricGrounds) =>
    mustRead(readMetricAnalysis, await api.projects.analyzeMetric(key, { year, grounds })),

  notes: {
    list: async (code: string) => listOf(readProjectNote)(await api.projects.notes.list(code)),
    create: async (code: string, text: string) => mustRead(readProjectNote, await api.projects.notes.create(code, text)),
    // Takes the whole note, since the bridge needs the project's code as well as the note's id.
    update: async (note: ProjectNote, text: string) =>
      mustRead(readProjectNote, await api.projects.notes.update(note.project_code, note.id, text)),
    // Hands back the bridge's answer unread.
    remove: (note: ProjectNote) => api.projects.notes.remove(note.project_code, note.id),
  },
}

/**
 * Removes the prefix at the start alone: 'project-A12' asks for 'A12', and a slug without it is
 * used unchanged. A failed `detail` call rejects here too.
 */
export async function projectOfChannel(slug: string): Promise<ProjectRecord | undefined> {
  return (await projectsApi.detail(slug.replace(/^project-/, ''))).project
}
