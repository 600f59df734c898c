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

export type ProposalActivity = unknown
export type ProposalStats = unknown
export type ProposalLifecycle = 'proposal' | 'pending' | 'active'

export interface ProposalRecord {
  proposal_code: string
  channel_slug: string
  lifecycle: ProposalLifecycle
}

/** Turns a plain channel into a proposal. */
export interface ProposalFromChannel {
  channel_slug: string
  name: string
  client?: string
  expected_amount?: number
  approval_state: 'approved' | 'unconfirmed'
  approver_role: 'executive' | 'team_lead' | null
  approver_name?: string
}

export interface ProposalsBridge {
  list(filter?: { search?: string; stage?: string; mine?: boolean; lifecycle?: ProposalLifecycle; limit?: number }): Promise<{
    proposals: ProposalRecord[]
    facets?: unknown
  }>
  stats(lifecycle?: ProposalLifecycle): Promise<ProposalStats>
  get(code: string): Promise<ProposalRecord>
  create(proposal: object): Promise<ProposalRecord>
  update(code: string, patch: object): Promise<ProposalRecord>
  promote(code: string, projectCode?: string): Promise<ProposalRecord>
  fromChannel(request: ProposalFromChannel): Promise<ProposalRecord>
  forChannel(slug: string): Promise<ProposalRecord | null>
  advance(code: string, note?: string): Promise<ProposalRecord>
  revert(code: string): Promise<ProposalRecord>
  remove(code: string): Promise<unknown>
  activities: {
    list(code: string): Promise<ProposalActivity[]>
    create(code: string, activity: object): Promise<ProposalActivity>
    update(code: string, id: string, patch: object): Promise<ProposalActivity>
    remove(code: string, id: string): Promise<unknown>
  }
}
