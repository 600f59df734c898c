import { createContext } from 'react'

/** Stands for the vault's lock in one window. */
export interface LockPlace {
  /** Drops the keys. There once a lock is. */
  close?(): void
}

export const LockPlaceContext = createContext<LockPlace | null>(null)
