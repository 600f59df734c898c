import { useAppStore } from '~/foundation/store/app-store'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { onUserChange } from '~/foundation/store/user-change'
import { idOf, recordOf } from '~/platform/bridge/json-fields'
import { type CalendarCandidate, readCalendarCandidate } from '~/platform/bridge/tool-records/calendar-candidates'
import { calendarCandidateUpsertEvent } from './candidate-detection'
import { createRowQueue } from './row-queue'
import { candidateService } from './service'

/* Rows come and go while the list scrolls. What they have loaded lives here, until the conversation closes. */

const mostMessages = 1000

interface MessageEntry {
  /** With the hidden ones. */
  candidates: CalendarCandidate[]
}

const emptyEntry: MessageEntry = { candidates: [] }

/** A message without an entry is not loaded yet. The entry changed longest ago comes first. */
export const useCandidateStore = createSelectorStore(() => ({ byMessage: new Map<string, MessageEntry>() }))

let conversationsClosed = 0

function forgetAll(): void {
  conversationsClosed++
  useCandidateStore.setState({ byMessage: new Map() })
}

function change(messageId: string, changed: (entry: MessageEntry) => MessageEntry): void {
  const byMessage = new Map(useCandidateStore.getState().byMessage)
  const entry = byMessage.get(messageId) ?? emptyEntry
  byMessage.delete(messageId)
  byMessage.set(messageId, changed(entry))
  const [oldest] = byMessage.keys()
  if (oldest && byMessage.size > mostMessages) byMessage.delete(oldest)
  useCandidateStore.setState({ byMessage })
}

const isLoaded = (messageId: string) => useCandidateStore.getState().byMessage.has(messageId)

async function load(messageId: string): Promise<void> {
  if (isLoaded(messageId)) return
  const askedIn = conversationsClosed
  // A message reads well without its suggestions.
  const candidates = await candidateService.byMessage(messageId).catch(() => [])
  // What was announced meanwhile is newer than this answer.
  if (askedIn === conversationsClosed && !isLoaded(messageId)) change(messageId, () => ({ candidates }))
}

/** For a row that has come; the returned function is for when it leaves. */
export const requestCandidates = createRowQueue(load)

const without = (candidates: CalendarCandidate[], id: string) => candidates.filter((candidate) => candidate.id !== id)

export function replaceCandidate(messageId: string, id: string, replacement: CalendarCandidate): void {
  if (!isLoaded(messageId)) return
  change(messageId, ({ candidates }) => ({ candidates: candidates.map((candidate) => (candidate.id === id ? replacement : candidate)) }))
}

/** It stays in the list, out of sight: a message without any candidate is examined again. */
export function hideCandidate(messageId: string, candidate: CalendarCandidate): void {
  replaceCandidate(messageId, candidate.id, { ...candidate, status: 'dismissed' })
}

const readAnnouncement = recordOf({ messageId: idOf, candidate: readCalendarCandidate })

window.addEventListener(calendarCandidateUpsertEvent, (event) => {
  const found = event instanceof CustomEvent ? readAnnouncement(event.detail) : undefined
  if (found) change(found.messageId, ({ candidates }) => ({ candidates: [found.candidate, ...without(candidates, found.candidate.id)] }))
})

useAppStore.subscribe((state, before) => {
  if (state.currentChannel !== before.currentChannel || state.view !== before.view) forgetAll()
})
onUserChange(forgetAll)
