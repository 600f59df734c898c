import type { Priority, TaskStats } from '../records'
import type { TaskPatch, TaskRecord } from '../tool-records/tasks'
import type {
  GithubDeviceCode,
  GithubDevicePoll,
  GithubRepo,
  GithubStatus,
  WeeklyReportAnswer,
  WeeklyReportRequest,
} from '../tool-records/weekly-report'

export interface TaskFilter {
  assignee_tag?: string
  requester_tag?: string
  status?: string
  /** Joined by ",". */
  statuses?: string
  scope?: 'all' | 'mine'
  sort?: string
  q?: string
  limit?: number
}

export interface NewTask {
  title: string
  description?: string
  /** The requester, when absent. */
  assignee_tag?: string
  priority?: Priority | string
  due_at?: string | null
  /** A slug, "dm:" and a tag, or null. */
  channel_slug?: string | null
  parent_message_id?: string | null
}

export interface TasksBridge {
  list(filter: TaskFilter): Promise<{ tasks: TaskRecord[]; total: number }>
  stats(): Promise<TaskStats>
  get(id: string): Promise<{ task: TaskRecord }>
  create(task: NewTask): Promise<unknown>
  update(id: string, patch: TaskPatch): Promise<{ task: TaskRecord }>
  remove(id: string): Promise<unknown>
  addComment(id: string, text: string): Promise<{ task: TaskRecord }>
}

/** A day of the work board with everybody's entries. */
export type StatusBoardDay = unknown
/** One person's entry of a day. */
export type StatusEntry = unknown
/** The hall of fame of the work board. */
export type StatusAces = unknown

export interface StatusBoardBridge {
  get(query: { date?: string }): Promise<StatusBoardDay>
  me(date?: string): Promise<{ update: StatusEntry | null }>
  saveMe(entry: {
    date: string
    today: string
    upcoming: string
    blockers: string
    source: 'manual' | 'ai-assisted'
  }): Promise<{ update: StatusEntry }>
  aiDraft(date: string): Promise<{ draft: { today: string; upcoming: string; ai: boolean } }>
  highlights(date?: string): Promise<{ highlights: { bullets: string[]; ai: boolean; generated_at: string } | null }>
  history(
    userTag: string,
    days?: number,
  ): Promise<{ history: { date: string; today: string; upcoming: string; blockers: string; updated_at: string }[] }>
  aces(): Promise<StatusAces>
  connect(): Promise<{ pairing_id: string; connect_url: string; pin: string; pin_expires_at: string }>
  connections(): Promise<{
    connections: { pairing_id: string; label: string; status: string; last_used_at: string | null; token_expires_at: string | null }[]
  }>
  revoke(pairingId: string): Promise<unknown>
  getConfig(): Promise<{ members: { user_tag: string; display_name: string; department: string | null }[]; excluded_tags: string[] }>
  saveConfig(excludedTags: string[]): Promise<unknown>
}

/** A recommendation for the rest day. */
export type RestPick = unknown

export interface RestPicksBridge {
  list(query: { category?: 'food' | 'place'; sort?: 'new' | 'top'; q?: string; limit?: number; before?: string }): Promise<{
    items: RestPick[]
    has_more: boolean
    next_cursor: string | null
    counts?: { total: number; food: number; place: number }
    areas?: { name: string; count: number }[]
  }>
  create(pick?: object): Promise<{ item: RestPick }>
  update(id: string, patch?: object): Promise<{ item: RestPick }>
  remove(id: string): Promise<unknown>
  /** Likes, or takes the like back. */
  like(id: string): Promise<{ liked: boolean; like_count: number }>
}

export interface WeeklyReportBridge {
  /** Never fails: without an assistant it answers `unavailable`. */
  summarize(request: WeeklyReportRequest): Promise<WeeklyReportAnswer>
  githubStatus(): Promise<GithubStatus>
  githubDeviceCode(): Promise<GithubDeviceCode>
  githubDevicePoll(deviceCode: string): Promise<GithubDevicePoll>
  githubDisconnect(): Promise<unknown>
  githubRepos(): Promise<{ repos: GithubRepo[] }>
}
