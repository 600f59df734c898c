import { textOf } from '~/platform/bridge/json-fields'
import { getNativePlugin } from '~/platform/bridge/phone-shell'

type PushData = Record<string, unknown>

type PushNavTarget = { kind: 'channel'; slug: string } | { kind: 'dm'; peer: string }

let pendingTap: PushData | null = null
let isListening = false

/** Keeps the push notification the user tapped, until the phone layout asks for it. */
export function initPushTapNav(): void {
  const push = getNativePlugin('Push')
  if (isListening || !push) return
  isListening = true
  push.addListener('tapped', ({ data = {} }) => {
    pendingTap = data
    window.dispatchEvent(new Event('parlora:push-tap'))
  })
}

/** The data of the last tapped notification, once. */
export function consumePendingPushTap(): PushData | null {
  const tap = pendingTap
  pendingTap = null
  return tap
}

/** The conversation a push notification leads to: its channel, or the person on the other side. */
export function parsePushNav(data: PushData, me: string | null | undefined): PushNavTarget | null {
  const slug = textOf(data.channel_slug)
  if (slug) return { kind: 'channel', slug }
  const sender = textOf(data.sender_id)
  if (!sender) return null
  const peer = sender === me ? readTags(data.target_users).find((tag) => tag !== me) : sender
  return peer ? { kind: 'dm', peer } : null
}

/** Push data holds only texts, so the list comes as JSON. */
function readTags(text: unknown): string[] {
  try {
    const tags: unknown = JSON.parse(textOf(text) ?? '')
    return Array.isArray(tags) ? tags.filter((tag) => textOf(tag) !== undefined) : []
  } catch {
    return []
  }
}
