import { idOf, listOf, oneOf, optional, orElse, type Read, recordOf, textOf, textOrNull, timeTextOf } from '../json-fields'

/** In the order in which they are listed. The server decides which documents each holds. */
export const approvalBoxes = ['pending', 'drafted', 'progress', 'completed', 'rejected', 'reference'] as const
export const approvalStepTypes = ['approval', 'agreement'] as const

const readTemplateField = recordOf({ key: textOf, label: '', type: 'text', required: false, placeholder: '' })

export const readApprovalTemplate = recordOf({ key: textOf, name: '', description: optional(textOf), fields: listOf(readTemplateField) })

const lineStep = {
  /** From 1. The approvers of one order act at the same time. */
  order: 1,
  type: orElse(oneOf(approvalStepTypes), 'approval'),
  approver_tag: textOf,
  approver_name: '',
  /** Never shown, only passed on. */
  approver_sub: textOrNull,
}

/** A step of a line that is stored or sent, on which nobody has acted. */
export const readLineStep = recordOf(lineStep)
const readStep = recordOf({ ...lineStep, state: '', comment: '', acted_at: optional(timeTextOf) })

export const readLinePreset = recordOf({ _id: idOf, name: '', steps: listOf(readLineStep) })

const fieldValueOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')
export const readDocumentField = recordOf({ key: '', label: '', type: 'text', value: fieldValueOf })
export const readReference = recordOf({ tag: textOf, name: '' })

export const readApprovalDocument = recordOf({
  _id: idOf,
  doc_no: orElse(idOf, ''),
  title: '',
  /** "draft", "pending", "approved", "rejected" or "canceled"; a document with another status is shown all the same. */
  status: '',
  template_key: '',
  fields: listOf(readDocumentField),
  steps: listOf(readStep),
  references: listOf(readReference),
  drafter_tag: '',
  drafter_name: '',
  submitted_at: optional(timeTextOf),
  updatedAt: optional(timeTextOf),
  /** Only "drafter" and "current_approver" may act. */
  my_role: '',
})

export type ApprovalBox = (typeof approvalBoxes)[number]
export type ApprovalTemplate = Read<typeof readApprovalTemplate>
export type TemplateField = Read<typeof readTemplateField>
export type LineStep = Read<typeof readLineStep>
export type ApprovalStep = Read<typeof readStep>
export type LinePreset = Read<typeof readLinePreset>
export type ApprovalDocument = Read<typeof readApprovalDocument>
export type ApprovalReference = Read<typeof readReference>

export interface ApprovalCreateRequest extends Pick<ApprovalDocument, 'template_key' | 'title' | 'fields' | 'references'> {
  steps: LineStep[]
  action: 'save' | 'submit'
}
