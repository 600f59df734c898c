/*
 * Maps each call for outgoing webhooks and channel feeds to one REST request. The promise goes to
 * `wrapStatus` without being awaited, so that it sees a failed request as well as a successful
 * one. A new member should pass through it too, or its answers would differ in shape from the
 * others.
 */
import type { FeedIntegrationsBridge, OutgoingWebhooksBridge } from '~/platform/bridge/namespaces/integrations'
import { restDelete, restGet, restPatch, restPost, wrapStatus } from '~/platform/rest'
import { apiPath } from '../api-path'

export const outgoingWebhooks: OutgoingWebhooksBridge = {
  list: () => wrapStatus(restGet('/api/v1/outgoing-webhooks')),
  create: (hook) => wrapStatus(restPost('/api/v1/outgoing-webhooks', hook)),
  update: (id, patch) => wrapStatus(restPatch(apiPath`/outgoing-webhooks/${id}`, patch)),
  remove: (id) => wrapStatus(restDelete(apiPath`/outgoing-webhooks/${id}`)),
  test: (id) => wrapStatus(restPost(apiPath`/outgoing-webhooks/${id}/test`)),
}

export const feedIntegrations: FeedIntegrationsBridge = {
  list: () => wrapStatus(restGet('/api/v1/channel-feeds')),
  create: (feed) => wrapStatus(restPost('/api/v1/channel-feeds', feed)),
  update: (id, patch) => wrapStatus(restPatch(apiPath`/channel-feeds/${id}`, patch)),
  remove: (id) => wrapStatus(restDelete(apiPath`/channel-feeds/${id}`)),
  test: (id) => wrapStatus(restPost(apiPath`/channel-feeds/${id}/test`)),
  // A POST for this one feed, not to be mixed up with `runs`, which only reads and takes a limit.
  run: (id) => wrapStatus(restPost(apiPath`/channel-feeds/${id}/run`)),
  runs: (id, limit) => wrapStatus(restGet(apiPath`/channel-feeds/${id}/runs`, { limit })),
}
