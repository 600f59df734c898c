/**
 * Stores nothing: writes and removals resolve without effect, a read gives undefined, and a
 * listing gives an empty array.
 */
export async function secureSet(_key: string, _value: unknown): Promise<void> {}

/** The stored value, or undefined. */
export async function secureGet(_key: string): Promise<unknown> {
  return undefined
}

export async function secureRemove(_key: string): Promise<void> {}

export async function listSecureKeys(_prefix = ''): Promise<string[]> {
  return []
}

export async function clearSecureStore(): Promise<void> {}
