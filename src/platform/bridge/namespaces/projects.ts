export type ProjectRecord = unknown
export type ProjectNote = unknown
export type ProjectMetric = unknown
export type MetricAnalysis = unknown

export interface ProjectFilter {
  search?: string
  year?: number | string
  contract_status?: string
  progress_status?: string
  mine?: boolean
  sort?: string
  limit?: number
  skip?: number
}

/** A channel that a mail or a note can be attached to. */
export interface PickTarget {
  slug: string
  name: string
  sub: string
  year?: number
}

export interface ProjectsBridge {
  list(filter?: ProjectFilter): Promise<{
    projects: ProjectRecord[]
    total?: number
    my_count?: number
    has_more?: boolean
    facets?: unknown
  }>
  stats(filter?: { year?: number | string }): Promise<unknown>
  detail(code: string): Promise<{ project: ProjectRecord; ledgerTotals?: unknown; ledgers?: unknown; ledgersOk?: boolean }>
  metrics(filter?: { year?: number | string }): Promise<{ metrics: ProjectMetric[]; totals: unknown }>
  metricField(
    component: string,
    year?: number | string,
  ): Promise<{ total: number; count: number; items: { name: string; code?: string; client?: string; value: number }[] }>
  analyzeMetric(key: string, request: object): Promise<MetricAnalysis>
  metricAnalyses(key: string, year?: number | string): Promise<MetricAnalysis[]>
  meta(year?: number | string): Promise<unknown>
  pickTargets(): Promise<{ projects: PickTarget[]; proposals: PickTarget[]; channels: PickTarget[] }>
  years(): Promise<{ years: number[] }>
  sync(): Promise<{ count?: number; total?: number }>
  syncStatus(): Promise<unknown>
  setMembership(code: string, mine: boolean): Promise<{ is_mine: boolean; is_assigned: boolean }>
  notes: {
    list(code: string): Promise<ProjectNote[]>
    create(code: string, text: string): Promise<ProjectNote>
    update(code: string, noteId: string, text: string): Promise<ProjectNote>
    remove(code: string, noteId: string): Promise<unknown>
  }
}
