import type { Bridge } from '../bridge'
import type { Reader } from '../json-fields'
import { answerReaders, messageListReaders, readSections, threadAnswerReaders } from './answers'
import { eventReaders } from './events'
import { readMessage } from './messages'

type Member = (...args: unknown[]) => unknown
type Readers = Partial<Record<string, Reader<unknown>>>

const readingAnswer =
  (member: Member, read: Reader<unknown>) =>
  async (...args: unknown[]) =>
    read(await member(...args))

const readingEvents = (subscribe: Member, read: Reader<unknown>) => (listener: (event: unknown) => void) =>
  subscribe((value: unknown) => {
    const event = read(value)
    if (event === undefined) console.warn('[bridge] unreadable event dropped')
    else listener(event)
  })

/** Replacements for those members that the host has; an optional one that it lacks stays missing. */
function replacements(host: object, readers: Readers, wrap: (member: Member, read: Reader<unknown>) => unknown) {
  return Object.fromEntries(
    Object.entries(readers).flatMap(([name, read]) => {
      const member: unknown = Reflect.get(host, name)
      return read && typeof member === 'function' ? [[name, wrap(member.bind(host), read)]] : []
    }),
  )
}

/** Inherits instead of copying or changing, since a host's object may be frozen or a proxy. */
const inFrontOf = <Host extends object>(host: Host, members: object): Host => Object.setPrototypeOf(members, host)

const withAnswersRead = <Namespace extends object>(namespace: Namespace, readers: Readers) =>
  inFrontOf(namespace, replacements(namespace, readers, readingAnswer))

/** The bridge with the messenger's answers and events read into their types, so that every screen can trust them. */
export function withReaders(bridge: Bridge): Bridge {
  return inFrontOf(bridge, {
    ...replacements(bridge, answerReaders, readingAnswer),
    ...replacements(bridge, eventReaders, readingEvents),
    ...(!bridge.__web && {
      ...replacements(bridge, messageListReaders, readingAnswer),
      ...replacements(bridge, { onMessage: readMessage }, readingEvents),
      ...(bridge.sections && { sections: withAnswersRead(bridge.sections, { list: readSections }) }),
    }),
    ...(bridge.threads && { threads: withAnswersRead(bridge.threads, threadAnswerReaders) }),
  })
}
