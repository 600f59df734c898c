import type { Subscribe } from '~/platform/bridge/events'
import { hostCapabilities } from '~/platform/bridge/host'
import type { MailFlags, MailUpdateEvent } from '~/platform/bridge/tool-records/mail'

const listeners = new Set<(event: MailUpdateEvent) => void>()

/** Tells what was done to a mail. The desktop host does so for all its windows; elsewhere the one window tells itself. */
export const onMailUpdate: Subscribe<MailUpdateEvent> = (listener) => {
  if (hostCapabilities.multiWindow) return api.mail?.onMailUpdate?.(listener) ?? (() => {})
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export function announceMailUpdate(event: MailUpdateEvent): void {
  for (const listener of [...listeners]) listener(event)
}

/** Only the flags that are named: an event says nothing about the others. */
export function flagsIn({ seen, flagged, answered }: MailFlags): MailFlags {
  return Object.fromEntries(Object.entries({ seen, flagged, answered }).filter(([, value]) => typeof value === 'boolean'))
}
