import { scannerService } from '../scanner-service'
import { pullSharedInventory } from '../sharing/pull'
import { database } from '../store/database'
import type { ScannerSession } from './scanner-session'

/** Everything that this machine remembers. */
export async function initScannerStore({ loadInventory }: ScannerSession): Promise<true> {
  await database.ready()
  await loadInventory()
  return true
}

/** What can wait until that is shown. */
export async function catchUpWithNetwork(session: ScannerSession): Promise<void> {
  const detected = await scannerService.detectSubnet().catch((failure) => session.context.log.warn('detect-subnet failed', failure))
  // What somebody has typed meanwhile stays.
  if (detected) session.setState(({ prefix }) => ({ prefix: prefix || detected }))
  // A failure is logged, and made up for with the next connection.
  await pullSharedInventory(session).catch(() => undefined)
}
