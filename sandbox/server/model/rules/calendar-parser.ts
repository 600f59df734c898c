import { readAppointment } from '../../routes/calendar/candidates/quick-parser'
import { type Prompt, questionOf, type RuleAnswer } from '../rule'

/** Answers the on-device parser with what the quick parser reads, counting days from the moment that the prompt names. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  if (!prompt.system.includes('extract calendar event drafts')) return undefined
  const [moment] = /\d{4}-[\d-]+T[\d:.]+Z/.exec(prompt.system) ?? []
  const reading = moment && readAppointment(questionOf(prompt), Date.parse(moment))
  if (!reading) return { json: { is_event: false }, fenced: true }
  return { json: { is_event: true, confidence: reading.confidence, ...reading.draft, warnings: reading.parse_warnings }, fenced: true }
}
