import { changedFields } from '~/foundation/edits/changed-fields'
import { splitAtCommas } from '~/foundation/text/comma-list'
import type { FeedIntegration, FeedScheduleKind } from '~/platform/bridge/namespaces/integrations'
import type { ChannelRecord } from '~/platform/bridge/records'

/** What the form holds while it is filled in. */
export interface FeedIntegrationDraft {
  name: string
  channel_slug: string
  base_url: string
  feed_path: string
  api_key: string
  schedule_kind: FeedScheduleKind
  interval_minutes: number
  /** As typed, with commas. */
  daily_times: string
  repost_on_update: boolean
}

const usualPath = '/v1/feed'

export function newFeedIntegrationDraft(channels: ChannelRecord[]): FeedIntegrationDraft {
  return {
    name: '',
    channel_slug: channels.find((channel) => !channel.archived)?.slug ?? '',
    base_url: '',
    feed_path: usualPath,
    api_key: '',
    schedule_kind: 'interval',
    interval_minutes: 30,
    daily_times: '09:00',
    repost_on_update: true,
  }
}

export function draftOf(integration: FeedIntegration): FeedIntegrationDraft {
  const { name, channel_slug, base_url, feed_path, schedule_kind, interval_minutes, daily_times, repost_on_update } = integration
  const usual = newFeedIntegrationDraft([])
  return {
    ...{ name, channel_slug, base_url, feed_path, schedule_kind, repost_on_update },
    api_key: '',
    interval_minutes: interval_minutes ?? usual.interval_minutes,
    daily_times: daily_times?.join(', ') || (schedule_kind === 'daily' ? '' : usual.daily_times),
  }
}

/** Whether each looks like a time of day; whether there is such a time the server says. */
export const areDailyTimes = (text: string): boolean => splitAtCommas(text).every((part) => /^\d{1,2}:\d{2}$/.test(part))

/** Two schedules differ as a whole: of "every 30 minutes", the number means nothing without the kind. */
const scheduleFields = ['schedule_kind', 'interval_minutes', 'daily_times'] as const

/** Of a stored integration only what was changed in the form, so that what colleagues changed meanwhile stays. */
export function changedFeedSpec(
  opened: FeedIntegrationDraft,
  edited: FeedIntegrationDraft,
): Partial<ReturnType<typeof feedIntegrationSpec>> {
  const spec = feedIntegrationSpec(edited)
  const changed = changedFields(feedIntegrationSpec(opened), spec)
  const isRescheduled = scheduleFields.some((name) => name in changed)
  const sent = Object.entries(spec).filter(([name]) => name in changed || (isRescheduled && scheduleFields.some((field) => field === name)))
  return Object.fromEntries(sent)
}

/** What the server is sent. The channel is chosen once, when the integration is made; an empty key keeps the stored one. */
export function feedIntegrationSpec(draft: FeedIntegrationDraft) {
  const { schedule_kind, interval_minutes, repost_on_update } = draft
  const apiKey = draft.api_key.trim()
  return {
    name: draft.name.trim(),
    base_url: draft.base_url.trim(),
    feed_path: draft.feed_path.trim() || usualPath,
    schedule_kind,
    repost_on_update,
    ...(schedule_kind === 'interval' ? { interval_minutes } : { daily_times: splitAtCommas(draft.daily_times) }),
    ...(apiKey && { api_key: apiKey }),
  }
}
