/*
 * Keeps the feeds that administrators set up and runs them on their schedules. Creating or
 * changing a feed sets a timer, the timer starts a run, and the end of the run is recorded and
 * sets the next timer. A run can also be asked for by hand and goes through the same function, so
 * one feed does not run twice at once. All state sits in one map of mutable feed objects.
 */
import { randomUUID } from 'node:crypto'
import type { FeedIntegration, FeedRun } from '~/platform/bridge/namespaces/integrations'
import { refuseOthersThanAdministrators } from '../../../company/rights'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, limitOf, requiredText, textOf } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { type FeedProgress, type FeedSource, feedErrorText, fetchEntries, type RunResult, runFeed } from './feed-run'
import { nextRunAfter, readSchedule, type Schedule } from './feed-schedule'
import { type Outside, refuseInsideAddress } from './outside'

/**
 * One object holds the source, the schedule and the progress, so a run reads and updates the same
 * feed that the routes show.
 */
interface Feed extends FeedSource, Schedule, FeedProgress {
  active: boolean
  failures: number
  /** Newest first. */
  runs: FeedRun[]
  nextRunAt?: number
  cancelNextRun?(): void
  /** While a run is under way, who asks for another gets its result. */
  running?: Promise<RunResult>
}

interface ById {
  Params: { id: string }
}

const path = '/api/v1/channel-feeds'

/**
 * What leaves the server. The key itself is left out and only its presence is told. The last_
 * fields come from the newest run and are null before the first.
 */
function recordOf(feed: Feed): FeedIntegration {
  const { _id, name, channel_slug, base_url, feed_path, schedule_kind, interval_minutes, daily_times, repost_on_update, active } = feed
  const [last] = feed.runs
  return {
    ...{ _id, name, channel_slug, base_url, feed_path, schedule_kind, interval_minutes, daily_times, repost_on_update, active },
    has_api_key: feed.apiKey !== '',
    timezone: 'Asia/Seoul',
    consecutive_failures: feed.failures,
    last_status: last?.status ?? null,
    last_error: last?.error ?? null,
    last_run_at: last?.started_at ?? null,
    next_run_at: active ? isoTime(feed.nextRunAt) : null,
  }
}

/** What a form may change. A key that is left out stays. */
function readSpec(body: Fields, apiKey = '') {
  const base_url = requiredText(body, 'base_url').replace(/\/$/, '')
  const feed_path = requiredText(body, 'feed_path')
  refuseInsideAddress(base_url)
  if (!feed_path.startsWith('/')) throw new Refusal(400, '피드 경로는 / 로 시작해야 합니다.')
  // An empty api_key counts as left out, so a form that shows the key field blank does not erase
  // the stored key.
  return {
    name: requiredText(body, 'name'),
    base_url,
    feed_path,
    repost_on_update: body.repost_on_update === true,
    apiKey: textOf(body.api_key) || apiKey,
    ...readSchedule(body),
  }
}

/** Fetches other systems' news on a schedule and posts them into channels. Only administrators may arrange it. */
export function channelFeeds({ app, world, asker }: Context, outside: Outside): void {
  const feeds = new Map<string, Feed>()

  function feedOf(id: string): Feed {
    const feed = feeds.get(id)
    if (!feed) throw new Refusal(404, '연동을 찾을 수 없습니다.')
    return feed
  }

  function schedule(feed: Feed): void {
    // The earlier timer goes first, so a feed has at most one run waiting however often it is
    // changed.
    feed.cancelNextRun?.()
    // A feed can be deleted while its run is under way. The check keeps the end of that run from
    // setting a new timer.
    if (!feed.active || !feeds.has(feed._id)) return
    feed.nextRunAt = nextRunAfter(world.now(), feed)
    feed.cancelNextRun = world.at(feed.nextRunAt, () => run(feed, 'schedule'))
  }

  async function runOnce(feed: Feed, trigger: string): Promise<RunResult> {
    const startedAt = world.now()
    // The feed is passed twice, once as the source to read and once as the progress to carry on.
    const result = await runFeed(world, outside, feed, feed)
    feed.runs.unshift({ ...result, trigger, started_at: isoTime(startedAt), duration_ms: world.now() - startedAt })
    // Counts errors in a row: error, error, success gives 1, 2, 0.
    feed.failures = result.status === 'error' ? feed.failures + 1 : 0
    // Cleared before the next timer is set, so that timer starts a fresh run and does not get this
    // one's result.
    feed.running = undefined
    schedule(feed)
    return result
  }

  function run(feed: Feed, trigger: 'schedule' | 'manual'): Promise<RunResult> {
    // A second request during a run gets the same promise, and the run is recorded once, under the
    // trigger that started it.
    feed.running ??= runOnce(feed, trigger)
    return feed.running
  }

  app.register(async (scope) => {
    // The hook belongs to this scope, so it guards the routes declared below and leaves the rest
    // of the app alone.
    scope.addHook('preHandler', async (request) => refuseOthersThanAdministrators(world, asker(request)))

    scope.get(path, async () => ({ integrations: [...feeds.values()].map(recordOf) }))

    scope.post(path, async (request) => {
      const body = fieldsOf(request.body)
      const slug = requiredText(body, 'channel_slug')
      if (!world.channels.has(slug)) throw new Refusal(404, '채널을 찾을 수 없습니다.')
      const beginning = { since: '', posted: new Map(), active: true, failures: 0, runs: [] }
      const feed: Feed = { _id: randomUUID(), channel_slug: slug, ...readSpec(body), ...beginning }
      feeds.set(feed._id, feed)
      schedule(feed)
      return { integration: recordOf(feed) }
    })

    scope.patch<ById>(`${path}/:id`, async (request) => {
      const feed = feedOf(request.params.id)
      const body = fieldsOf(request.body)
      // A body with a boolean active only pauses or resumes, and its other fields are ignored.
      // Otherwise the form is laid over the present values, so what it omits stays. It is read
      // completely before it is assigned, so a refused form changes nothing.
      if (typeof body.active === 'boolean') feed.active = body.active
      else Object.assign(feed, readSpec({ ...feed, ...body }, feed.apiKey))
      schedule(feed)
      return { integration: recordOf(feed) }
    })

    scope.delete<ById>(`${path}/:id`, async (request) => {
      const feed = feedOf(request.params.id)
      // Stops the waiting run only. One already under way goes on to its end.
      feed.cancelNextRun?.()
      feeds.delete(feed._id)
      return { ok: true }
    })

    scope.post<ById>(`${path}/:id/test`, async (request) => {
      // Only fetches: nothing is added to the runs and the failure count stays. A failed fetch is
      // a result to show, so it is answered with ok false.
      try {
        const { status, entries } = await fetchEntries(outside, feedOf(request.params.id))
        return { ok: entries !== undefined, status, sample: entries?.length, error: entries ? null : feedErrorText(status) }
      } catch (failure) {
        // Refusals, such as the 404 for an unknown id, keep their own status.
        if (failure instanceof Refusal) throw failure
        return { ok: false, error: failure instanceof Error ? failure.message : String(failure) }
      }
    })

    // Answers when the run is over, with its result. A paused feed can be run this way too, and
    // stays without a timer afterwards.
    scope.post<ById>(`${path}/:id/run`, async (request) => run(feedOf(request.params.id), 'manual'))

    scope.get<ById>(`${path}/:id/runs`, async (request) => ({
      runs: feedOf(request.params.id).runs.slice(0, limitOf(fieldsOf(request.query).limit, 50)),
    }))
  })
}
