/*
 * Ties this window to events from other ones and hands back a single function that ends all the
 * subscriptions together. Unread events make the store refresh its counts, while a trashed mail
 * leads to an offer to undo.
 */
import { endLeftCards } from '~/calls/screen-share/sharing/left-cards'
import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { useAppStore } from '~/foundation/store/app-store'
import { followOwnSettings } from '~/foundation/store/own-settings'
import { onTaskReadInOtherWindow } from '~/foundation/store/unread/task-read-marks'
import { showHandedToasts } from '~/foundation/toast/main-window-toast'
import { mailTrashed, onUnreadMailElsewhere } from '~/mail/email/mail-updates'
import type { Unsubscribe } from '~/platform/bridge/events'

/**
 * This holds the function, not its result, so a handler sees the state as it is when its event
 * arrives.
 */
const store = useAppStore.getState

/** Keeps the main window in step with what the user does in others, and shows the notices of those that have closed. */
export function followOtherWindows(): Unsubscribe {
  const subscriptions = [
    followOwnSettings(),
    showHandedToasts(),
    endLeftCards(),
    onTaskReadInOtherWindow(() => void store().refreshTasksUnreadCount()),
    onUnreadMailElsewhere(oneAtATime(() => store().refreshMailUnreadCount())),
    mailTrashed.listen(async (wayBack) => {
      // The deleting code is loaded only once a mail has been trashed, not at startup.
      const { offerUndo, undoDelete } = await import('~/mail/email/deleting')
      offerUndo(() => undoDelete(wayBack))
    }),
  ]
  return () => {
    for (const unsubscribe of subscriptions) unsubscribe()
  }
}
