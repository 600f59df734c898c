import { idOf, listOf, numberOrNull, type Read, recordOf, textOf } from '../json-fields'

/** These members never fail: a refusal comes as its status without data, an unreachable server as 500. */
type Outcome<Data> = Promise<{ status: number; data: Data | null }>

export const readOutgoingWebhook = recordOf({
  _id: idOf,
  name: '',
  channel_slug: '',
  target_url: '',
  /** Only messages with one of these words are reported; without any, all are. */
  trigger_words: listOf(textOf),
  active: false,
  /** What the receiver answered last; null before the first delivery. */
  last_status: numberOrNull,
  /** How many deliveries have failed in a row. */
  consecutive_failures: 0,
  /** Deliveries are signed with it, so that the receiver can tell who sent them. */
  signing_secret: '',
})

/** A rule that reports a channel's messages to an outside address. */
export type OutgoingWebhook = Read<typeof readOutgoingWebhook>

export interface OutgoingWebhooksBridge {
  list(): Outcome<{ webhooks?: unknown }>
  create(hook: object): Outcome<unknown>
  update(id: string, patch: object): Outcome<unknown>
  remove(id: string): Outcome<unknown>
  test(id: string): Outcome<{ ok: boolean; status?: number }>
}

export type FeedScheduleKind = 'interval' | 'daily'

/** An outside source whose entries are posted into a channel. */
export interface FeedIntegration {
  _id: string
  name: string
  channel_slug: string
  /** The feed's address is this and the path joined. */
  base_url: string
  feed_path: string
  /** The key itself never leaves the server. */
  has_api_key: boolean
  schedule_kind: FeedScheduleKind
  interval_minutes?: number | null
  /** "9:00" or "09:00", in the time zone. */
  daily_times?: string[] | null
  timezone?: string
  /** An entry is posted again when it has changed. */
  repost_on_update: boolean
  active: boolean
  /** How many runs have failed in a row. */
  consecutive_failures: number
  last_status?: FeedRunStatus | null
  last_error?: string | null
  last_run_at?: string | null
  next_run_at?: string | null
}

export type FeedRunStatus = 'ok' | 'unchanged' | 'error'

export interface FeedRun {
  started_at: string
  /** "schedule", or anything else when somebody started it. */
  trigger: string
  status: FeedRunStatus
  posted: number
  fetched: number
  recalled: number
  duration_ms: number
  error: string | null
}

export interface FeedIntegrationsBridge {
  list(): Outcome<{ integrations?: FeedIntegration[] }>
  create(feed: object): Outcome<unknown>
  update(id: string, patch: object): Outcome<unknown>
  remove(id: string): Outcome<unknown>
  test(id: string): Outcome<{ ok: boolean; sample?: number; status?: number; error?: string | null }>
  run(id: string): Outcome<{ status: FeedRunStatus; posted?: number; recalled?: number; error?: string | null }>
  /** Hosts from before there was a history lack it. */
  runs?(id: string, limit?: number): Outcome<{ runs?: FeedRun[] }>
}
