import { mergeFields } from '~/foundation/edits/merge'
import { readDay } from '~/foundation/kit/date-fields/typed-dates'
import { entryOf } from '~/foundation/store/entry-of'
import type { ApprovalCreateRequest, ApprovalDocument, ApprovalReference, ApprovalTemplate } from '~/platform/bridge/tool-records/approvals'
import type { AiDraft, ExtraItem } from '../ai/engine/normalize'
import { type ApprovalLineEntry, lineToSteps, stepsToLine } from '../line/line'

interface DraftForm {
  /** Null until one is chosen: the first template then counts. */
  templateKey: string | null
  title: string
  /** By field key. */
  values: Record<string, string>
  /** What was typed into the fields of other templates, by template key. */
  setAside: Record<string, Record<string, string>>
  extraItems: ExtraItem[]
  line: ApprovalLineEntry[]
  references: ApprovalReference[]
}

export type DraftAction = ApprovalCreateRequest['action']

/** What is typed into a new form belongs to the sentence of the command that opened it; empty for none. */
export const newDraftKey = (sentence: string) => `approval-new:${sentence}`

/** For what is typed into the form of a document that was kept as a draft. */
export const keptDraftKey = (id: string) => `approval:${id}`

export const emptyDraftForm: DraftForm = {
  templateKey: null,
  title: '',
  values: {},
  setAside: {},
  extraItems: [],
  line: [],
  references: [],
}

const isExtra = ({ key }: { key: string }) => /^custom_\d+$/.test(key)

/** A document that was kept as a draft, to be written on. */
export function formOf({ template_key, title, fields, steps, references }: ApprovalDocument): DraftForm {
  return {
    templateKey: template_key,
    title,
    values: Object.fromEntries(fields.filter((field) => !isExtra(field)).map(({ key, value }) => [key, value])),
    setAside: {},
    extraItems: fields.filter(isExtra).map(({ label, value }) => ({ label, value })),
    line: stepsToLine(steps.map(({ state: _, comment: __, acted_at: ___, ...step }) => step)),
    references,
  }
}

export const valueIn = (form: DraftForm, key: string): string => entryOf(form.values, key) ?? ''

/** Another template begins with empty fields; those of the one before come back with it. */
export function withTemplate(form: DraftForm, before: string, templateKey: string): DraftForm {
  const typed = Object.entries({ ...form.setAside, [before]: form.values })
  return {
    ...form,
    templateKey,
    values: entryOf(form.setAside, templateKey) ?? {},
    setAside: Object.fromEntries(typed.filter(([key, values]) => key !== templateKey && Object.keys(values).length > 0)),
  }
}

/** `asked` is the form as it was when the draft was asked for: what has been typed since stays. */
export function withAiDraft(form: DraftForm, draft: AiDraft, asked = form): DraftForm {
  const typed = Object.entries(form.values).filter(([key, value]) => value !== valueIn(asked, key))
  return {
    ...form,
    templateKey: draft.template_key,
    title: form.title === asked.title ? draft.title || form.title : form.title,
    values: { ...draft.fields, ...Object.fromEntries(typed) },
    extraItems: [...draft.custom_fields, ...form.extraItems.filter((item) => !asked.extraItems.includes(item))],
  }
}

const textsOf = ({ title, values, extraItems }: DraftForm): string[] =>
  [title, ...Object.values(values), ...extraItems.flatMap(({ label, value }) => [label, value])].flatMap((text) => text.trim() || [])

/** Whether something that was written is gone with the draft. */
export function hasReplaced(before: DraftForm, drafted: DraftForm): boolean {
  const left = new Set(textsOf(drafted))
  return textsOf(before).some((text) => !left.has(text))
}

/** The form as it was before the draft, with what has been typed since. */
export function withoutAiDraft(form: DraftForm, before: DraftForm, drafted: DraftForm): DraftForm {
  return { ...mergeFields(drafted, form, before), values: mergeFields(drafted.values, form.values, before.values) }
}

/** Without its own template a form that was filled before would be sent empty. */
function lacksTemplate({ templateKey, values }: DraftForm, template: ApprovalTemplate | undefined): boolean {
  return template ? templateKey !== null && templateKey !== template.key : Object.keys(values).length > 0
}

/** The first reason why the form can't be sent. */
export function draftWarning(form: DraftForm, template: ApprovalTemplate | undefined, action: DraftAction): string | undefined {
  if (lacksTemplate(form, template)) return '이 문서의 양식을 불러오지 못했습니다. 창을 다시 열면 입력한 내용이 그대로 있습니다'
  if (!form.title.trim()) return '제목을 입력하세요'
  if (action === 'submit' && form.line.length === 0) return '상신하려면 결재선을 1명 이상 지정하세요'
  const missing = template?.fields.find(({ key, required }) => required && !valueIn(form, key).trim())
  if (missing) return `'${missing.label}' 은(는) 필수입니다`
  // The content of an item without a name would not be sent.
  if (form.extraItems.some(({ label, value }) => !label.trim() && value.trim())) return "'항목명' 은(는) 필수입니다"
}

export function createRequestOf(form: DraftForm, template: ApprovalTemplate | undefined, action: DraftAction): ApprovalCreateRequest {
  const fields = (template?.fields ?? []).map(({ key, label, type }) => ({ key, label, type, value: valueIn(form, key) }))
  const extraFields = form.extraItems
    .filter(({ label }) => label.trim())
    .map(({ label, value }, place) => ({ key: `custom_${place}`, label: label.trim(), type: 'text', value }))
  return {
    template_key: template?.key ?? 'general',
    title: form.title.trim(),
    fields: [...fields, ...extraFields],
    steps: lineToSteps(form.line),
    references: form.references,
    action,
  }
}

/** Whether a date or number field would show the value just as it is going to be sent. A model may draft "다음주 월요일" or "3-4". */
export function fitsField(type: string, value: string): boolean {
  if (value === '') return true
  return type === 'date' ? readDay(value) === value : /^-?\d+(\.\d{1,6})?$/.test(value) && String(Number(value)) === value
}
