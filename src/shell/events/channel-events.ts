import { useAppStore } from '~/foundation/store/app-store'
import { followChannelNumbers } from '~/foundation/store/unread/uncounted'
import { sameUserGuard } from '~/foundation/store/user-change'
import type { Unsubscribe } from '~/platform/bridge/events'

const minuteMs = 60_000

/** Some minutes, and others in each window: all hear of a message at once, and must not ask together. */
const correctionDelayMs = () => (3 + 4 * Math.random()) * minuteMs

/** What has changed the counts may be announced so long after that, or before it. */
const causeDelayMs = 1000
const causeAgeMs = 2000

/** Whether an event is about the user's own place in a channel, and not a colleague's. */
export const isOwn = ({ user_tag }: { user_tag?: string }) => !user_tag || user_tag === useAppStore.getState().settings?.user_tag

/**
 * Keeps the channel list current, in every window with conversations. `reload` reads it anew, and `correct` does so for what
 * the window may have missed. To be called before `followMessages`, which changes what is known of a message.
 */
export function followChannelList(reload: () => void, correct = reload): Unsubscribe {
  let correction: ReturnType<typeof setTimeout> | undefined
  let check: ReturnType<typeof setTimeout> | undefined
  let causeHeardAt = 0
  const noteCause = () => {
    causeHeardAt = Date.now()
  }

  /** The window has heard what changed the counts, and has followed it by itself. */
  function correctLater(): void {
    const isSameUser = sameUserGuard()
    correction ??= setTimeout(() => {
      correction = undefined
      if (isSameUser()) correct()
    }, correctionDelayMs())
  }

  /** The server says that counts have changed. Of what was muted, or read on this device, it may say nothing else. */
  function followCounts(): void {
    const isSameUser = sameUserGuard()
    const since = Date.now() - causeAgeMs
    check ??= setTimeout(() => {
      check = undefined
      if (!isSameUser()) return
      if (causeHeardAt > since) correctLater()
      else reload()
    }, causeDelayMs)
  }

  const subscriptions = [
    followChannelNumbers(reload),
    api.onChannelUpdated?.(reload),
    api.onSubscriptionCreated?.((event) => {
      if (isOwn(event)) reload()
    }),
    api.onSubscriptionUpdated?.(({ channel_slug }) => (channel_slug ? reload() : followCounts())),
    ...[api.onMessage, api.onReadSync, api.onMessageEdited, api.onMessageDeleted].map((subscribe) => subscribe?.(noteCause)),
  ]
  return () => {
    clearTimeout(correction)
    clearTimeout(check)
    for (const unsubscribe of subscriptions) unsubscribe?.()
  }
}
