/**
 * Text that was typed but not sent, kept for a few minutes in this window's own storage: it survives a reload of the
 * window and the change to another conversation, and ends with the window.
 */
const keyPrefix = 'parlora.ota-draft:'
const ownerKey = 'parlora.draft-owner'
const keptMs = 5 * 60_000
/** So long a draft already taken is given again, for a view that mounts twice in quick succession. */
const repeatMs = 3000

interface Draft {
  v: string
  ts: number
}

const recentlyTaken = new Map<string, { text: string; at: number }>()

/** The stored draft, unless it is unreadable or too old. */
function readDraft(stored: string): Draft | null {
  try {
    const value: unknown = JSON.parse(stored)
    if (typeof value !== 'object' || value === null || !('v' in value) || !('ts' in value)) return null
    const { v, ts } = value
    if (typeof v !== 'string' || typeof ts !== 'number' || Date.now() - ts > keptMs) return null
    return { v, ts }
  } catch {
    return null
  }
}

/** Keeps the text for the view of that scope. Blank text is not worth keeping: what was taken before has been sent or deleted. */
export function saveOtaDraft(scope: string, text: string): void {
  recentlyTaken.delete(scope)
  if (!text.trim()) return
  const draft: Draft = { v: text, ts: Date.now() }
  try {
    sessionStorage.setItem(keyPrefix + scope, JSON.stringify(draft))
  } catch {
    // Without storage the text lives only as long as its view.
  }
}

/** Takes the scope's draft out of storage. */
export function takeOtaDraft(scope: string): string | null {
  let stored: string | null = null
  try {
    stored = sessionStorage.getItem(keyPrefix + scope)
    sessionStorage.removeItem(keyPrefix + scope)
  } catch {
    return null
  }
  if (stored === null) {
    const taken = recentlyTaken.get(scope)
    if (taken && Date.now() - taken.at <= repeatMs) return taken.text
    recentlyTaken.delete(scope)
    return null
  }
  const draft = readDraft(stored)
  if (!draft) return null
  recentlyTaken.set(scope, { text: draft.v, at: Date.now() })
  return draft.v
}

function removeDrafts(isRemoved: (stored: string) => boolean): void {
  try {
    for (const key of Object.keys(sessionStorage)) {
      if (key.startsWith(keyPrefix) && isRemoved(sessionStorage.getItem(key) ?? '')) sessionStorage.removeItem(key)
    }
  } catch {
    // Nothing is stored where storage is out of reach.
  }
}

/** Removes what has grown too old or cannot be read. */
export function pruneOtaDrafts(): void {
  removeDrafts((stored) => !readDraft(stored))
}

/** Removes them all, for whoever uses this window next. */
export function forgetOtaDrafts(): void {
  recentlyTaken.clear()
  removeDrafts(() => true)
}

/** To be told who signed in: what somebody else typed in this window goes, also when the page has loaded anew since. */
export function claimOtaDrafts(userTag: string): void {
  try {
    if (sessionStorage.getItem(ownerKey) !== userTag) forgetOtaDrafts()
    sessionStorage.setItem(ownerKey, userTag)
  } catch {
    // Nothing is stored where storage is out of reach.
  }
}
