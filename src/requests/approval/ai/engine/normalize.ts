import { extractJsonObject } from '~/foundation/text/json-in-text'
import { type Fields, fieldsOf } from '~/platform/bridge/json-fields'
import type { ApprovalTemplate } from '~/platform/bridge/tool-records/approvals'

export interface ExtraItem {
  label: string
  value: string
}

/** A model's answer, cleaned so that it fits one of the templates. */
export interface AiDraft {
  template_key: string
  title: string
  /** By field key; no value is empty. */
  fields: Record<string, string>
  custom_fields: ExtraItem[]
}

const longestTitle = 120
const mostExtraItems = 20

/** The object in an answer that may have prose or a code fence around it; empty when there is none. */
export const extractDraftJson = (answer: string): Fields => extractJsonObject(answer) ?? {}

const toText = (value: unknown): string => (['string', 'number', 'boolean'].includes(typeof value) ? String(value).trim() : '')

/** "150만원" and "10,000원 x 3개" stay, for the user to correct: their digits alone would be another amount. */
function normalizeNumber(text: string): string {
  const numbers = text.match(/\d[\d.,-]*/g) ?? []
  return numbers.length > 1 || /[천만억]/.test(text) ? text : text.replace(/[^\d.-]/g, '')
}

/** A text without a date stays, for the user to correct. */
function normalizeDate(text: string): string {
  const [, year, month = '', day = ''] = /(\d{4})[-./](\d{1,2})[-./](\d{1,2})/.exec(text) ?? []
  return year ? `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}` : text
}

function normalizeValue(type: string, text: string): string {
  if (type === 'number') return normalizeNumber(text)
  return type === 'date' ? normalizeDate(text) : text
}

export function normalizeDraft(answer: Fields, templates: ApprovalTemplate[]): AiDraft {
  const template = templates.find(({ key }) => key === toText(answer.template_key)) ?? templates[0]
  const given = fieldsOf(answer.fields)
  const fields = (template?.fields ?? []).map(({ key, type }) => [key, normalizeValue(type, toText(given[key]))])
  const extraItems = Array.isArray(answer.custom_fields) ? answer.custom_fields.slice(0, mostExtraItems).map(fieldsOf) : []
  return {
    template_key: template?.key ?? 'general',
    title: [...toText(answer.title)].slice(0, longestTitle).join(''),
    fields: Object.fromEntries(fields.filter(([, value]) => value)),
    custom_fields: extraItems.map(({ label, value }) => ({ label: toText(label), value: toText(value) })).filter(({ label }) => label),
  }
}
