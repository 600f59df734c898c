import type { ReactNode } from 'react'
import { notYetBuilt } from '~/foundation/on-demand/not-yet-built'

/** Gives every view inside the state of the password vault's lock. Part of the first screen: its dialogs belong behind `onDemand`. */
export function VaultLockProvider({ children }: { children: ReactNode }) {
  notYetBuilt()
  return children
}
