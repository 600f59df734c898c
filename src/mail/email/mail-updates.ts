import { createWindowSignal } from '~/foundation/window/window-signal'
import type { Subscribe } from '~/platform/bridge/events'
import { hostCapabilities } from '~/platform/bridge/host'
import type { MailFlags, MailUpdateEvent } from '~/platform/bridge/tool-records/mail'

const listeners = new Set<(event: MailUpdateEvent) => void>()

/** Tells what was done to a mail. The desktop host does so for all its windows; elsewhere the one window tells itself. */
export const onMailUpdate: Subscribe<MailUpdateEvent> = (listener) => {
  if (hostCapabilities.multiWindow) return api.mail?.onMailUpdate?.(listener) ?? (() => {})
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export function announceMailUpdate(event: MailUpdateEvent): void {
  for (const listener of [...listeners]) listener(event)
  if (!hostCapabilities.multiWindow) foldersChanged.send({ accountId: event.account_id, folders: [event.folder] })
}

/**
 * Another window's list of these folders is out of date. The desktop host tells only of flags and of what has left a folder,
 * not of where it went.
 */
export const foldersChanged = createWindowSignal<{ accountId: string; folders: string[] }>('mail-folders-changed')

/** An account was added, changed or removed in another window. */
export const accountsChanged = createWindowSignal('mail-accounts-changed')

/** What another window did may have changed the number of unread mails. */
export const onUnreadMailElsewhere = (listener: () => void) =>
  hostCapabilities.multiWindow ? onMailUpdate(listener) : foldersChanged.listen(listener)

/** What it takes to find a deleted mail in the trash and put it back. */
export interface MailRestoreRequest {
  accountId: string
  trashFolder: string
  trashUid?: number
  messageId?: string
  targetFolder: string
}

/** A mail's own window has moved it to the trash and closed, so that the main window is to offer the way back. */
export const mailTrashed = createWindowSignal<MailRestoreRequest>('mail-trashed')

/** Only the flags that are named: an event says nothing about the others. */
export function flagsIn({ seen, flagged, answered }: MailFlags): MailFlags {
  return Object.fromEntries(Object.entries({ seen, flagged, answered }).filter(([, value]) => typeof value === 'boolean'))
}
