/*
 * Types the bridge's calls for daily work: tasks, the status board, rest picks and the weekly
 * report with its GitHub connection. The four bridges share no state here; each is a separate set
 * of promises. Several calls wrap their record in an object, such as `task`, `update` or `item`,
 * and a caller has to unwrap it.
 */
import type { Priority, TaskStats } from '../records'
import type { RestPick, RestPickBody, RestPickCategory, RestPickLike, RestPickList } from '../tool-records/rest-picks'
import type {
  AceHallOfFame,
  AssistantConnection,
  AssistantPairing,
  BoardHighlights,
  OwnStatusEntry,
  StatusBoardConfig,
  StatusBoardDay,
  StatusBoardEntry,
  StatusDraft,
  StatusHistoryEntry,
} from '../tool-records/status-board'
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
  /**
   * The added `string` lets any text through, so the compiler does not hold callers to the known
   * priorities.
   */
  priority?: Priority | string
  due_at?: string | null
  /** A slug, "dm:" and a tag, or null. */
  channel_slug?: string | null
  parent_message_id?: string | null
}

export interface TasksBridge {
  list(filter: TaskFilter): Promise<{ tasks: TaskRecord[]; total: number }>
  stats(): Promise<TaskStats>
  /**
   * Answers either the bare task or one wrapped in `task`, so a caller has to tell them apart, for
   * example with `'task' in answer`, before reading a field.
   */
  get(id: string): Promise<TaskRecord | { task: TaskRecord }>
  /**
   * Unlike `update` and `addComment`, it does not promise the task back; a list on screen has to
   * be loaded again to show it.
   */
  create(task: NewTask): Promise<unknown>
  update(id: string, patch: TaskPatch): Promise<{ task: TaskRecord }>
  remove(id: string): Promise<unknown>
  addComment(id: string, text: string): Promise<{ task: TaskRecord }>
}

export interface StatusBoardBridge {
  get(query: { date?: string }): Promise<StatusBoardDay>
  /**
   * `update` is null when there is no entry for the day.
   */
  me(date?: string): Promise<{ update: StatusBoardEntry | null }>
  /**
   * The intersection makes `date` obligatory, though `me` can be called without one.
   */
  saveMe(entry: OwnStatusEntry & { date: string }): Promise<{ update: StatusBoardEntry }>
  aiDraft(date: string): Promise<{ draft: StatusDraft }>
  highlights(date?: string): Promise<{ highlights: BoardHighlights | null }>
  /** The newest first. */
  history(userTag: string, days?: number): Promise<{ history: StatusHistoryEntry[] }>
  aces(): Promise<AceHallOfFame>
  connect(): Promise<AssistantPairing>
  connections(): Promise<{ connections: AssistantConnection[] }>
  revoke(pairingId: string): Promise<unknown>
  getConfig(): Promise<StatusBoardConfig>
  saveConfig(excludedTags: string[]): Promise<unknown>
}

/**
 * For the next page, repeat the same query with `before` set to the cursor just received; a cursor
 * belongs to the order it was made in.
 */
export interface RestPickQuery {
  category?: RestPickCategory
  sort?: 'new' | 'top'
  q?: string
  limit?: number
  /** The `next_cursor` of the page before. */
  before?: string
}

export interface RestPicksBridge {
  list(query: RestPickQuery): Promise<RestPickList>
  create(pick?: RestPickBody): Promise<{ item: RestPick }>
  update(id: string, patch?: Partial<RestPickBody>): Promise<{ item: RestPick }>
  remove(id: string): Promise<unknown>
  /** Likes, or takes the like back. */
  like(id: string): Promise<RestPickLike>
}

export interface WeeklyReportBridge {
  /** Never fails: without an assistant it answers `unavailable`. */
  summarize(request: WeeklyReportRequest): Promise<WeeklyReportAnswer>
  githubStatus(): Promise<GithubStatus>
  githubDeviceCode(): Promise<GithubDeviceCode>
  /**
   * Takes the device code that `githubDeviceCode` obtained. In GitHub's device flow the user
   * confirms in a browser meanwhile, so this is asked repeatedly until the outcome is settled.
   */
  githubDevicePoll(deviceCode: string): Promise<GithubDevicePoll>
  githubDisconnect(): Promise<unknown>
  githubRepos(): Promise<{ repos: GithubRepo[] }>
}
