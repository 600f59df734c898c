import { type ReactNode, useEffect, useState } from 'react'
import { type LockPlace, LockPlaceContext } from './lock/lock-place'

/**
 * Gives all views of a window one lock of the password vault. It is part of the first screen, so it only keeps the place; the
 * lock itself comes with the first vault screen (`useVaultLock`).
 */
export function VaultLockProvider({ children }: { children: ReactNode }) {
  const [place] = useState<LockPlace>(() => ({}))
  useEffect(() => () => place.close?.(), [place])
  return <LockPlaceContext value={place}>{children}</LockPlaceContext>
}
