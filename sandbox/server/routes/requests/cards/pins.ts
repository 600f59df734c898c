/*
 * Keeps one PIN per person in memory, as a scrypt hash beside its salt, and uses a single method
 * for both the first PIN and later checks.
 */
import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import { Refusal } from '../../../refusal'

const hashOf = (pin: string, salt: Buffer) => scryptSync(pin, salt, 32)

/** People's signing PINs, salted and hashed. */
export function createPins() {
  const pins = new Map<string, { salt: Buffer; hash: Buffer }>()
  return {
    has: (tag: string) => pins.has(tag),
    reset: (tag: string) => void pins.delete(tag),
    /** Refuses a wrong PIN. Somebody's first one becomes theirs. */
    checkOrKeep(tag: string, pin = ''): void {
      // A missing PIN arrives here as an empty string and is refused for its length.
      if (pin.length < 4) throw new Refusal(400, 'PIN은 4자리 이상이어야 합니다.')
      const known = pins.get(tag)
      // The stored salt has to be used again, or the same PIN would give another hash.
      const salt = known?.salt ?? randomBytes(16)
      const hash = hashOf(pin, salt)
      if (known && !timingSafeEqual(known.hash, hash)) throw new Refusal(403, 'PIN이 올바르지 않습니다.')
      pins.set(tag, { salt, hash })
    },
  }
}
