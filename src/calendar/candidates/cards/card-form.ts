/*
 * Translates between a candidate's draft and the form of its card. Drafts hold ISO times and null
 * for what is absent; the form holds local times and empty texts, as inputs need them.
 */
import { timeTextOf } from '~/platform/bridge/json-fields'
import type { CandidateDraft, EditedCandidateDraft } from '~/platform/bridge/tool-records/calendar-candidates'
import { toFieldTime } from '../../events/field-time'
import { ruleOnServer } from '../../recurrence/korean-weekdays'
import { type RecurrenceForm, recurrenceFormOf, ruleOfForm, withStart } from '../../recurrence/recurrence-form'
import { candidateRuleLimits, untitledEvent } from '../draft-limits'

export interface CardForm {
  isEditing: boolean
  title: string
  /** Local time as "2026-03-05T15:00", or empty. */
  start: string
  end: string
  /**
   * Only a mark: start and end keep their time of day when it is set.
   */
  allDay: boolean
  location: string
  recurrence: RecurrenceForm
}

/** What is typed into a card is kept under this key until its candidate is registered or ignored. */
export const cardDraftKey = (candidateId: string) => `calendar-candidate:${candidateId}`

/**
 * A time without a zone is read as local, so in Seoul "2026-03-05T15:00" becomes
 * "2026-03-05T06:00:00.000Z". The check comes first because toISOString throws on an invalid date.
 */
const fromLocalInputValue = (value: string) => (timeTextOf(value) ? new Date(value).toISOString() : null)

/**
 * A draft that needs confirmation opens with its fields shown.
 */
export function cardFormOf(draft: CandidateDraft): CardForm {
  return {
    isEditing: draft.needs_confirmation,
    title: draft.title,
    start: toFieldTime(draft.start_at),
    end: toFieldTime(draft.end_at),
    allDay: draft.all_day,
    location: draft.location ?? '',
    recurrence: recurrenceFormOf(draft.recurrence, draft.start_at),
  }
}

/**
 * Blank titles and places become the default title and null. The rule is fitted to the local start
 * before ruleOnServer gets it together with the ISO start. Saving the edited fields counts as the
 * confirmation.
 */
export function editedDraftOf(form: CardForm): EditedCandidateDraft {
  const start = fromLocalInputValue(form.start)
  return {
    title: form.title.trim() || untitledEvent,
    start_at: start,
    end_at: fromLocalInputValue(form.end),
    all_day: form.allDay,
    location: form.location.trim() || null,
    recurrence: ruleOnServer(ruleOfForm(withStart(form.recurrence, form.start), candidateRuleLimits), start),
    needs_confirmation: false,
  }
}
