/** These members never fail: a refusal comes as its status without data, an unreachable server as 500. */
type Outcome<Data> = Promise<{ status: number; data: Data | null }>

/** A rule that reports a channel's messages to an outside address. */
export type OutgoingWebhook = unknown

export interface OutgoingWebhooksBridge {
  list(): Outcome<{ webhooks: OutgoingWebhook[] }>
  create(hook: object): Outcome<unknown>
  update(id: string, patch: object): Outcome<unknown>
  remove(id: string): Outcome<unknown>
  test(id: string): Outcome<{ ok: boolean; status?: number }>
}

/** An outside source whose entries are posted into a channel. */
export type FeedIntegration = unknown

export interface FeedRun {
  started_at: string
  trigger: string
  status: string
  posted: number
  fetched: number
  recalled: number
  duration_ms: number
  error: string | null
}

export interface FeedIntegrationsBridge {
  list(): Outcome<{ integrations: FeedIntegration[] }>
  create(feed: object): Outcome<unknown>
  update(id: string, patch: object): Outcome<unknown>
  remove(id: string): Outcome<unknown>
  test(id: string): Outcome<{ ok: boolean; sample?: unknown; status?: number; error?: string }>
  run(id: string): Outcome<{ status: string; posted?: number; recalled?: number; error?: string }>
  runs(id: string, limit?: number): Outcome<{ runs: FeedRun[] }>
}
