import { isGone } from '~/platform/bridge/errors'

/**
 * Takes a record out of its list once it is deleted, or when it had gone already. After any other failure it stays to be
 * deleted again, since it still counts for the screens.
 */
export async function forgetOnceGone(deletion: Promise<unknown>, forget: () => void): Promise<void> {
  const [outcome] = await Promise.allSettled([deletion])
  if (outcome.status === 'fulfilled' || isGone(outcome.reason)) forget()
  if (outcome.status === 'rejected') throw outcome.reason
}
