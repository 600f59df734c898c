import { debounce } from '~/foundation/async/pacing/debounce'
import { useAppStore } from '~/foundation/store/app-store'
import { followChannelNumbers, isOutdatedByReading } from '~/foundation/store/unread/uncounted'
import { sameUserGuard } from '~/foundation/store/user-change'
import type { Unsubscribe } from '~/platform/bridge/events'

const minuteMs = 60_000

/** Some minutes, and others in each window: all hear of a message at once, and must not ask together. */
const correctionDelayMs = () => (3 + 4 * Math.random()) * minuteMs

/** What has changed the counts may be announced so long after that, or before it. */
const causeDelayMs = 1000
const causeAgeMs = 2000

/** Whoever reads one message after the other makes shorter pauses. */
const readingPauseMs = 2000
/** Between two lists that a change of the counts or a reading asks for. */
const listRestMs = 4000

/** Whether an event is about the user's own place in a channel, and not a colleague's. */
export const isOwn = ({ user_tag }: { user_tag?: string }) => !user_tag || user_tag === useAppStore.getState().settings?.user_tag

/** Runs one thing later, however often it is asked to meanwhile, and never for the next user. */
function createDelay() {
  let timer: ReturnType<typeof setTimeout> | undefined
  return {
    start(ms: number, run: () => void): void {
      const isSameUser = sameUserGuard()
      timer ??= setTimeout(() => {
        timer = undefined
        if (isSameUser()) run()
      }, ms)
    },
    cancel: () => clearTimeout(timer),
  }
}

/**
 * Keeps the channel list current, in every window with conversations. `reload` reads it anew, and `correct` does so for what
 * the window may have missed. To be called before `followMessages`, which changes what is known of a message.
 */
export function followChannelList(reload: () => void, correct = reload): Unsubscribe {
  const [correction, check, list] = [createDelay(), createDelay(), createDelay()]
  let causeKnownAt = 0
  let listedAt = 0
  const noteCause = () => {
    causeKnownAt = Date.now()
  }

  function reloadSparingly(): void {
    list.start(Math.max(0, listedAt + listRestMs - Date.now()), () => {
      listedAt = Date.now()
      reload()
    })
  }

  /** The server says that counts have changed. Of what was muted or read elsewhere it may say nothing else. */
  function followCounts(): void {
    const since = Date.now() - causeAgeMs
    check.start(causeDelayMs, () => {
      // The window has followed by itself what it knows of.
      if (causeKnownAt > since) correction.start(correctionDelayMs(), correct)
      else reloadSparingly()
    })
  }

  const endReading = debounce(() => {
    if (isOutdatedByReading()) reloadSparingly()
  }, readingPauseMs)

  function followReading(): void {
    noteCause()
    endReading.schedule()
  }

  const subscriptions = [
    followChannelNumbers(reload, followReading),
    api.onChannelUpdated?.(reload),
    api.onSubscriptionCreated?.((event) => {
      if (isOwn(event)) reload()
    }),
    api.onSubscriptionUpdated?.(({ channel_slug }) => (channel_slug ? reload() : followCounts())),
    ...[api.onMessage, api.onReadSync, api.onMessageEdited, api.onMessageDeleted].map((subscribe) => subscribe?.(noteCause)),
  ]
  return () => {
    for (const delay of [correction, check, list, endReading]) delay.cancel()
    for (const unsubscribe of subscriptions) unsubscribe?.()
  }
}
