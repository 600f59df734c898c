/*
 * Keeps track of the context that the assistant should be about. A first request to the host and
 * its later change events feed the same state, and both pass through `readAiContext`, which turns
 * anything unreadable into null. A pinned context lies over that state without stopping it.
 */
import { useState } from 'react'
import type { AiContext } from '~/foundation/assistant/context'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import type { Subscribe } from '~/platform/bridge/events'
import { hostPart } from '~/platform/bridge/host-part'
import { fieldsOf, numberOf, oneOf, orElse, recordOf, textOf, textOrNull, timeTextOf } from '~/platform/bridge/json-fields'

const readMail = recordOf({
  accountId: textOf,
  folder: textOf,
  uid: numberOf,
  subject: '',
  fromName: textOrNull,
  fromAddr: textOrNull,
  date: textOrNull,
})
const readChannel = recordOf({ slug: textOf, name: '' })
const readCalendar = recordOf({
  title: '',
  view: orElse(oneOf(['month', 'week', 'day', 'timeline', 'agenda']), 'month'),
  cursor: orElse(timeTextOf, ''),
})

/** Another window's word, handed on by the host. */
export function readAiContext(value: unknown): AiContext | null {
  // Each subject is read only under its own kind, so a `mail` field sent along with kind `channel`
  // is ignored.
  const { kind, ...subjects } = fieldsOf(value)
  const mail = kind === 'mail' && readMail(subjects.mail)
  if (mail) return { kind: 'mail', mail }
  const channel = kind === 'channel' && readChannel(subjects.channel)
  if (channel) return { kind: 'channel', channel }
  const calendar = kind === 'calendar' && readCalendar(subjects.calendar)
  return calendar ? { kind: 'calendar', calendar } : null
}

/** None on a host that keeps no context. */
async function getAiContext(): Promise<AiContext | null> {
  try {
    return readAiContext(await hostPart('ai').context.get())
  } catch {
    return null
  }
}

/**
 * On a host without the `ai` part the optional call yields undefined, and the empty function takes
 * its place so that there is still something to call when unsubscribing.
 */
const onAiContextChanged: Subscribe<AiContext | null> = (listener) =>
  api.ai?.onContextChanged((context) => listener(readAiContext(context))) ?? (() => undefined)

/** Follows what the user looks at in any window, unless they pin the assistant to something. */
export function useFollowedContext() {
  const live = useLoad('ai-context', getAiContext)
  useSubscription(onAiContextChanged, live.setData)
  const [pinned, setPinned] = useState<AiContext | null>(null)
  // The live context goes on changing beneath a pin, so unpinning shows the latest one at once.
  const context = pinned ?? live.data ?? null
  // Pinning while there is no context stores null, which leaves the assistant unpinned.
  return { context, isKnown: !live.isLoading, isPinned: pinned !== null, togglePin: () => setPinned(pinned ? null : context) }
}
