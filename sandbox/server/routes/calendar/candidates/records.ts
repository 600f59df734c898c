import { randomUUID } from 'node:crypto'
import type { CalendarCandidate } from '~/platform/bridge/tool-records/calendar-candidates'
import type { Message } from '../../../../people/types'
import { perWorld } from '../../../world/per-world'
import type { World } from '../../../world/world'
import { newSeries } from '../calendars/event-fields'
import { calendarBookOf } from '../calendars/home'
import { defaultCalendarId } from '../calendars/rights'
import { readAppointment } from './quick-parser'

/** A message has one candidate at most, the same for all who see it. */
export interface Finding {
  messageId: string
  candidate: CalendarCandidate
  registeredBy?: string
}

/** What the quick parser makes of a message; its days count from when it was written. */
export function examine(message: Message): Finding | undefined {
  const reading = readAppointment(`${message.body}\n${message.title ?? ''}`, message.createdAt)
  if (!reading) return undefined
  const draft = { ...reading.draft, title: message.title ?? reading.draft.title }
  return { messageId: message.id, candidate: { ...reading, draft, id: randomUUID(), status: 'pending', created_by: 'quick-parser' } }
}

/** Makes the one event of a candidate, in that person's default calendar. */
export async function register(world: World, finding: Finding, tag: string, status: 'saved' | 'edited', draft = finding.candidate.draft) {
  const book = await calendarBookOf(world)
  if (finding.registeredBy) return
  // A draft's attendees are mere names, which invite nobody.
  book.save(newSeries(world, tag, defaultCalendarId(tag), { ...draft, attendees: [] }))
  finding.registeredBy = tag
  finding.candidate = { ...finding.candidate, status, draft }
}

/** Messages of the company's past, by a piece of their text. */
const seeded = [
  { says: '가족을 사무실로 초대합니다' },
  { says: '밤 11시에 제가 원격으로 끄고' },
  { says: '전 층 소독합니다', isRegistered: true },
]

/** By message id. */
export const findingsOf = perWorld(async (world) => {
  const findings = new Map<string, Finding>()
  const messages = [...world.messages.values()]
  for (const { says, isRegistered } of seeded) {
    const message = messages.find(({ body }) => body.includes(says))
    const finding = message && examine(message)
    if (!finding) continue
    findings.set(message.id, finding)
    if (isRegistered) await register(world, finding, message.from.id, 'saved')
  }
  return findings
})
