import { notYetBuilt } from '~/foundation/not-yet-built'

/** Keeps the push notification the user tapped, until the phone layout asks for it. */
export function initPushTapNav(): void {
  notYetBuilt()
}

/** The data of the last tapped notification, once. */
export function consumePendingPushTap(): Record<string, unknown> | null {
  notYetBuilt()
  return null
}
