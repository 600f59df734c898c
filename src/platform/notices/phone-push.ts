import { notYetBuilt } from '~/foundation/not-yet-built'

/** Registers the phone for push notifications; a refused permission lets a later call try again. */
export async function initMobilePush(): Promise<void> {
  notYetBuilt()
}

/** Takes the delivered notifications of a conversation away, or all of them. */
export async function dismissDelivered(_conversationKey: string | null): Promise<void> {
  notYetBuilt()
}

/** Asks the server which of the delivered notifications have been read elsewhere, and takes those away. */
export async function reconcileDeliveredNotifications(): Promise<void> {
  notYetBuilt()
}
