/*
 * Types the project calls of the bridge: lists, figures, metric analyses, membership and notes. A
 * project is addressed by its `code`, and a note by that code together with its own id. Most
 * filters by year take a number or a text and can be left out.
 */
import type {
  MetricAnalysis,
  MetricFieldList,
  MetricGrounds,
  ProjectDetail,
  ProjectList,
  ProjectMembership,
  ProjectMetrics,
  ProjectNote,
  ProjectStats,
  ProjectSyncResult,
} from '../tool-records/projects'

/**
 * `limit` and `skip` page through the list: with a limit of 20, the second page skips 20.
 */
export interface ProjectListQuery {
  search?: string
  year?: number | string
  contract_status?: string
  progress_status?: string
  mine?: boolean
  /** "project_code" or "order_amount"; a leading "-" means descending. */
  sort?: string
  limit?: number
  skip?: number
}

/** A channel that a mail or a note can be attached to. */
interface PickTarget {
  slug: string
  name: string
  sub: string
  year?: number
}

export interface ProjectsBridge {
  list(query?: ProjectListQuery): Promise<ProjectList>
  stats(filter?: { year?: number | string }): Promise<ProjectStats>
  detail(code: string): Promise<ProjectDetail>
  metrics(filter?: { year?: number | string }): Promise<ProjectMetrics>
  metricField(component: string, year?: number | string): Promise<MetricFieldList>
  /**
   * `year` must be given here, with null for no particular year, unlike the optional `year` of the
   * calls around it; leaving it out does not compile.
   */
  analyzeMetric(key: string, request: { year: number | null; grounds?: MetricGrounds }): Promise<MetricAnalysis>
  /** The newest first. */
  metricAnalyses(key: string, year?: number | string): Promise<MetricAnalysis[]>
  meta(year?: number | string): Promise<unknown>
  /**
   * The three lists share one shape, so an entry no longer tells which list it came from once they
   * are joined.
   */
  pickTargets(): Promise<{ projects: PickTarget[]; proposals: PickTarget[]; channels: PickTarget[] }>
  years(): Promise<{ years: number[] }>
  sync(): Promise<ProjectSyncResult>
  syncStatus(): Promise<unknown>
  setMembership(code: string, mine: boolean): Promise<ProjectMembership>
  notes: {
    list(code: string): Promise<ProjectNote[]>
    create(code: string, text: string): Promise<ProjectNote>
    update(code: string, noteId: string, text: string): Promise<ProjectNote>
    remove(code: string, noteId: string): Promise<unknown>
  }
}
