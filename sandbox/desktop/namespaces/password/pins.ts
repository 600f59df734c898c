/*
 * Keeps wrapped PIN records in memory by user and counts failed tries. `me` is asked again at each
 * call, so a change of user changes which PIN is seen.
 */
import type { PinRecord, VaultPinState } from '~/platform/bridge/tool-records/passwords'

interface KeptPin {
  record: PinRecord
  attempts: number
  lastFailedAt: string | null
}

const mostAttempts = 5

/** This machine's PINs, one for each of its users. All windows count on the same tries. */
export function createPins(me: () => string, now: () => number) {
  const pins = new Map<string, KeptPin>()
  function getState(): VaultPinState {
    const { attempts = 0, lastFailedAt = null } = pins.get(me()) ?? {}
    const tries = { attempts, attemptsLeft: mostAttempts - attempts, lastFailedAt }
    return { enrolled: pins.has(me()), ...tries, backendAvailable: true, backendName: 'sandbox_keychain' }
  }
  return {
    getState,
    getWrapped: () => pins.get(me())?.record ?? null,
    save(record: PinRecord) {
      pins.set(me(), { record, attempts: 0, lastFailedAt: null })
      return getState()
    },
    clear: () => void pins.delete(me()),
    // The fifth failure deletes the PIN itself. After four, `attemptsLeft` is 5 - 4 = 1; after the
    // next, the state returned says `enrolled: false` with the count back at 0, and a new `save`
    // is needed.
    bumpAttempt() {
      const pin = pins.get(me())
      if (pin) {
        pin.attempts += 1
        pin.lastFailedAt = new Date(now()).toISOString()
        if (pin.attempts >= mostAttempts) pins.delete(me())
      }
      return getState()
    },
    resetAttempts() {
      const pin = pins.get(me())
      if (pin) pin.attempts = 0
    },
  }
}
