/*
 * Calls the bridge for calendar candidates and passes the answers through a reader; only dismiss
 * hands its answer on as it comes.
 */
import { fieldOf, listOf, mustRead } from '~/platform/bridge/json-fields'
import { type AiCandidateDraft, type EditedCandidateDraft, readCalendarCandidate } from '~/platform/bridge/tool-records/calendar-candidates'

/** The bridge's candidates, looked at before they are trusted. */
export const candidateService = {
  byMessage: async (messageId: string) => listOf(readCalendarCandidate)(await api.calendarCandidates.byMessage(messageId)),
  // An answer that reads as undefined becomes null.
  detect: async (messageId: string) => readCalendarCandidate(await api.calendarCandidates.detect(messageId, 'auto')) ?? null,
  upsertAiDraft: async (messageId: string, draft: AiCandidateDraft) =>
    readCalendarCandidate(await api.calendarCandidates.upsertAiDraft(messageId, draft)) ?? null,
  // Here the candidate lies in a field of the answer, whereas detect and upsertAiDraft read the
  // answer itself.
  save: async (id: string, draft?: EditedCandidateDraft) =>
    mustRead(fieldOf('candidate', readCalendarCandidate), await api.calendarCandidates.save(id, draft)),
  dismiss: (id: string) => api.calendarCandidates.dismiss(id),
}
