/*
 * Holds the page's one list of banners in module state and tells subscribers when it changes.
 * Every change goes through setBanners and puts a new array in place, never altering the old one,
 * so readers can detect a change by comparing references.
 */
import type { Unsubscribe } from '~/platform/bridge/events'
import { type MessageNotice, type NotificationBanner, withNotice, withoutDeleted } from './notice-list'

/** What the page announces to its user, newest first. */
let banners: NotificationBanner[] = []
const listeners = new Set<() => void>()

function setBanners(next: NotificationBanner[]): void {
  // The same array means nothing changed, so no listener is called.
  if (next === banners) return
  banners = next
  for (const listener of listeners) listener()
}

export function pushNotificationBanner(notice: MessageNotice): void {
  setBanners(withNotice(banners, notice))
}

export function withdrawBanner(messageId: string): void {
  setBanners(withoutDeleted(banners, messageId))
}

/** Takes entries out and answers them. */
export function removeBanners(isGone: (banner: NotificationBanner) => boolean): NotificationBanner[] {
  const gone = banners.filter(isGone)
  // Skipped when nothing matched: filter would build an equal but new array, and listeners would
  // run for nothing.
  if (gone.length) setBanners(banners.filter((banner) => !gone.includes(banner)))
  return gone
}

/** The same list until the next change. */
export function getBanners(): NotificationBanner[] {
  return banners
}

export function subscribeBanners(listener: () => void): Unsubscribe {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}
