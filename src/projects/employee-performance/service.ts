/*
 * Gives each performance endpoint one typed call. A route client bound to the base path sends the
 * request, and a reader, taken from `./records` or put together from the field helpers, turns the
 * JSON answer into a record. Ids and tags that belong in a path go through `routePath`; the rest
 * travels as query or body. Some calls name no reader, so nothing here gives their answers a
 * shape.
 */
import { createRouteClient } from '~/foundation/server/route-client'
import { routePath } from '~/foundation/server/route-path'
import { fieldOf, listOf, orElse, recordOf } from '~/platform/bridge/json-fields'
import {
  type ReviewGoal,
  readAiSummary,
  readIdentity,
  readMyPerformance,
  readReview,
  readSingleSnapshot,
  readSnapshot,
  readStats,
} from './records'

const performanceApiBase = '/api/v1/performance'
const routes = createRouteClient(performanceApiBase)

/**
 * Each member is one kind of change. Goals have two: `goals` carries their wording and weight,
 * `goal_updates` their progress, status and optional scores; both name a goal by its `id`.
 */
export type ReviewPatch =
  | { goals: Pick<ReviewGoal, 'id' | 'title' | 'description' | 'weight'>[] }
  | { goal_updates: (Pick<ReviewGoal, 'id' | 'progress' | 'status'> & { self_score?: number; manager_score?: number })[] }
  | { self_assessment: string }
  | { manager_review: string }

export interface PeerFeedback {
  /** From 1 to 5. */
  rating: number
  body: string
}

const oneReview = fieldOf('review', readReview)
/** Asked for alone, a review may come as it is or, as after a change, in an envelope. */
const readSingle = (answer: unknown) => readReview(answer) ?? oneReview(answer)

export const performanceApi = {
  whoami: () => routes.get('/whoami', { read: readIdentity }),
  /** Without a period the server chooses the month. */
  me: (period: string) => routes.get('/me', { query: { period }, read: readMyPerformance }),

  profiles: () => routes.get('/profiles'),
  upsertProfile: (profile: object) => routes.post('/profiles', { body: profile }),
  patchProfile: (tag: string, patch: object) => routes.patch(routePath`/profiles/${tag}`, { body: patch }),
  bootstrapProfiles: () => routes.post('/profiles/bootstrap', { body: {}, read: recordOf({ created: 0, total: 0 }) }),

  // Shares its route with `snapshots`; the added `period` asks for one month, read from the
  // `snapshot` field with null as the fallback.
  snapshot: (user_tag: string, period: string) =>
    routes.get('/snapshots', { query: { user_tag, period }, read: fieldOf('snapshot', orElse(readSingleSnapshot, null)) }),
  snapshots: (user_tag: string) => routes.get('/snapshots', { query: { user_tag } }),
  compute: (period: string) => routes.post('/compute', { body: { period }, read: recordOf({ cohort_size: 0 }) }),
  team: (period: string, department_slug?: string) =>
    routes.get('/team', { query: { period, department_slug }, read: fieldOf('members', listOf(readSnapshot)) }),
  stats: (period: string) => routes.get('/stats', { query: { period }, read: readStats }),

  reviews: (filter?: { subject_tag?: string; state?: string }) =>
    routes.get('/reviews', { query: filter, read: fieldOf('reviews', listOf(readReview)) }),
  createReview: (fields: { subject_tag: string; cycle_id: string; period: string }) =>
    routes.post('/reviews', { body: fields, read: oneReview }),
  // Reads with `readSingle`, as this answer may be bare. The calls that create, patch or move a
  // review read the envelope alone.
  review: (id: string) => routes.get(routePath`/reviews/${id}`, { read: readSingle }),
  patchReview: (id: string, patch: ReviewPatch) => routes.patch(routePath`/reviews/${id}`, { body: patch, read: oneReview }),
  peerFeedback: (id: string, feedback: PeerFeedback) => routes.post(routePath`/reviews/${id}/peer`, { body: feedback }),
  // Without a score, `overall_score` is undefined, which JSON leaves out: the body is then `{ to
  // }`, not a score of null.
  transition: (id: string, to: string, overall_score?: number) =>
    routes.post(routePath`/reviews/${id}/transition`, { body: { to, overall_score }, read: oneReview }),
  generateAi: (id: string) => routes.post(routePath`/reviews/${id}/ai`, { body: {}, read: fieldOf('ai_summary', readAiSummary) }),

  getConfig: () => routes.get('/config'),
  putConfig: (config: object) => routes.put('/config', { body: config }),
}
