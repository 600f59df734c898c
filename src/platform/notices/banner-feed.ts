import { notYetBuilt } from '~/foundation/not-yet-built'
import type { Unsubscribe } from '~/platform/bridge/events'

/** A message to announce inside the page. */
export interface MessageNotice {
  id: string
  title: string
  body: string
  /** Null for a direct message, which names its sender in `peer_tag`. */
  channel_slug: string | null
  peer_tag: string | null
  /** The thread's parent, for a reply. */
  reply_to_id: string | null
  image: string | null
}

/** An entry of the feed; equal notices are merged into one. */
export interface NotificationBanner extends MessageNotice {
  /** Every message merged into the entry, oldest first; `id` is the newest. */
  ids: string[]
  receivedAt: number
  count: number
}

const none: NotificationBanner[] = []

export function pushNotificationBanner(_notice: MessageNotice): void {
  notYetBuilt()
}

/** The feed, newest first; the same list until the next change. */
export function getBanners(): NotificationBanner[] {
  notYetBuilt()
  return none
}

export function subscribeBanners(_listener: () => void): Unsubscribe {
  notYetBuilt()
  return () => undefined
}
