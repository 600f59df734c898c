/*
 * Repairs the model's answer until it can be stored as a draft. Values of the wrong type are
 * dropped or replaced, numbers are clamped and lists are cut. The message itself corrects what the
 * model gets wrong: it can supply the title, the day and the weekly rule. The whole answer is
 * refused only when it reports no event and the text has no weekly phrase, or when the times are
 * missing or implausible.
 */
import { clamp } from '~/foundation/geometry/clamp'
import { fieldsOf, listOf, numberOf, oneOf, textOf } from '~/platform/bridge/json-fields'
import { type RecurrenceRule, recurrenceFrequencies } from '~/platform/bridge/tool-records/calendar'
import type { CandidateDraft } from '~/platform/bridge/tool-records/calendar-candidates'
import { ruleOnServer } from '../../recurrence/korean-weekdays'
import { candidateRuleLimits, untitledEvent } from '../draft-limits'
import { candidateIsoOrNull, parseWeeklyPhrase, sanitizeCandidateDates } from './dates'
import { timeOfDayPattern, weekdayPattern, weeklyPhrasePattern } from './patterns'

/**
 * Stands in for a missing confidence. It lies below sureConfidence, so such a draft needs
 * confirmation.
 */
const usualConfidence = 0.75
/** Below it the user is asked to look the draft over. */
const sureConfidence = 0.78

const allDayWarning = '시간이 없어 종일 반복 일정으로 제안했습니다.'
const endlessWarning = '반복 종료 조건이 없어 계속 반복으로 제안했습니다.'

const hangul = /[가-힣]/
/**
 * The longer "등록해줘" must stand before "등록", or "해줘" would be left in the title. replaceAll needs
 * the g flag.
 */
const noPartOfTitle = new RegExp(`${weeklyPhrasePattern.source}|${weekdayPattern.source}|등록해줘|등록|일정|잡아줘|추가해줘`, 'g')

const filledTexts = listOf((value) => (textOf(value)?.trim() ? textOf(value) : undefined))
/**
 * Fractions and numbers written as text give undefined, so the weekdays [1, 9, '2'] lose the '2'
 * here and the 9 in the range check.
 */
const wholeNumberOf = (value: unknown) => (Number.isInteger(value) ? numberOf(value) : undefined)

/**
 * "매주 금요일 보고" becomes "보고"; a text made up of such words alone gets the default title.
 */
function fallbackEventTitle(text: string): string {
  return text.replaceAll(noPartOfTitle, ' ').replaceAll(/\s+/g, ' ').trim().slice(0, 80) || untitledEvent
}

/** The model tends to translate a Korean title. */
function titleOf(value: unknown, text: string): string {
  // Removes the request to register, which belongs to the message and not to the event: "회의 등록"
  // becomes "회의". A title that is no text ends up empty and falls back.
  const title = (textOf(value) ?? '').trim().replaceAll('등록해줘', '').replace(/등록$/, '').trim().slice(0, 200)
  const isTranslated = hangul.test(text) && !hangul.test(title)
  return title && !isTranslated ? title : fallbackEventTitle(text)
}

/**
 * Without a known frequency there is no rule at all. An interval of 900.5 is cut to 900 and then
 * to 366; a count of zero or less becomes null, which means no limit by count.
 */
function clampRecurrence(value: unknown): RecurrenceRule | undefined {
  const fields = fieldsOf(value)
  const freq = oneOf(recurrenceFrequencies)(fields.freq)
  if (!freq) return undefined
  const weekdays = listOf(wholeNumberOf)(fields.byweekday).filter((day) => day >= 0 && day <= 6)
  const count = wholeNumberOf(fields.count) ?? 0
  return {
    freq,
    interval: clamp(Math.trunc(numberOf(fields.interval) ?? 1), 1, candidateRuleLimits.interval),
    ...(Array.isArray(fields.byweekday) && { byweekday: weekdays.slice(0, 7) }),
    count: count > 0 ? Math.min(count, candidateRuleLimits.count) : null,
    until: candidateIsoOrNull(fields.until),
  }
}

/**
 * Adds a warning only if the model has not already given the same one.
 */
function withRuleWarnings(warnings: string[], rule: RecurrenceRule | null, isAllDay: boolean): string[] {
  if (!rule) return warnings
  const due = [...(isAllDay ? [allDayWarning] : []), ...(rule.count || rule.until ? [] : [endlessWarning])]
  return [...warnings, ...due.filter((warning) => !warnings.includes(warning))]
}

/** Makes a draft of whatever the model has answered to the text; null when no event can be made of it. */
export function normalizeCandidateDraft(
  answer: unknown,
  text: string,
): { confidence: number; warnings: string[]; draft: CandidateDraft } | null {
  const reply = fieldsOf(answer)
  const weekly = parseWeeklyPhrase(text)
  // A weekly phrase outweighs a model that sees no event. The text 'true' does not count as true.
  if (reply.is_event !== true && !weekly) return null

  const start = candidateIsoOrNull(reply.start_at) ?? weekly?.nextStart
  const end = candidateIsoOrNull(reply.end_at) ?? weekly?.nextEnd
  if (!start || !end) return null
  // Texts with a weekly phrase skip the day correction and the plausibility check.
  const times = weekly ? { start_at: start, end_at: end } : sanitizeCandidateDates(start, end, text)
  if (!times) return null

  const confidence = clamp(numberOf(reply.confidence) ?? usualConfidence, 0, 1)
  // The model's own rule comes first. Spreading weekly hands over its byweekday; its two times are
  // ignored, since clampRecurrence does not read them.
  const recurrence = clampRecurrence(reply.recurrence) ?? (weekly && clampRecurrence({ freq: 'WEEKLY', ...weekly })) ?? null
  // A weekly phrase without a time of day makes the event all-day, whatever the model says.
  const isAllDay = reply.all_day === true || (weekly !== undefined && !timeOfDayPattern.test(text))
  // Any warning left here also sets needs_confirmation below, so a rule without an end is always
  // put to the user.
  const warnings = withRuleWarnings(filledTexts(reply.warnings).slice(0, 10), recurrence, isAllDay)
  const draft: CandidateDraft = {
    title: titleOf(reply.title, text),
    ...times,
    all_day: isAllDay,
    location: textOf(reply.location)?.trim().slice(0, 300) || null,
    attendees: filledTexts(reply.attendees).slice(0, 100),
    calendar_id: null,
    // The model counts weekdays where its user is.
    recurrence: ruleOnServer(recurrence, times.start_at),
    needs_confirmation: reply.needs_confirmation === true || confidence < sureConfidence || warnings.length > 0,
  }
  return { confidence, warnings, draft }
}
