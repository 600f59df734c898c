/*
 * The rules by which an approval document moves from draft to approved, rejected or canceled, and
 * who sees it in which box. `submit`, `decide` and `withdraw` change the document in place and
 * throw a `Refusal` before touching anything if the move isn't allowed. Steps carry the state: the
 * pending ones mark whose turn it is, and `passOn` and `end` keep them in line with the document's
 * status.
 */
import type { ApprovalBox, ApprovalDocument, ApprovalStep, LinePreset, LineStep } from '~/platform/bridge/tool-records/approvals'
import { Refusal } from '../../../refusal'

export type Document = Omit<ApprovalDocument, 'my_role'>

export interface Preset extends LinePreset {
  owner: string
  usedAt: number
}

/**
 * Serial 7 becomes 0007; one above 9999 is written in full.
 */
export const documentNumber = (year: string, serial: number) => `결재-${year}-${String(serial).padStart(4, '0')}`

/**
 * Every step begins as waiting, the first group too; submitting makes it pending.
 */
export const waitingSteps = (line: LineStep[]): ApprovalStep[] => line.map((step) => ({ ...step, state: 'waiting', comment: '' }))

const turnOf = ({ steps }: Document, tag: string) => steps.find((step) => step.approver_tag === tag && step.state === 'pending')

/** Undefined for somebody who may not see the document. Until it is submitted only its drafter does. */
export function roleIn(document: Document, tag: string): string | undefined {
  // The first match wins, so somebody with several parts in a document has one role: a drafter who
  // is also an approver is still 'drafter'.
  if (document.drafter_tag === tag) return 'drafter'
  if (document.status === 'draft') return undefined
  if (turnOf(document, tag)) return 'current_approver'
  if (document.steps.some((step) => step.approver_tag === tag)) return 'approver'
  return document.references.some((reference) => reference.tag === tag) ? 'reference' : undefined
}

export function isInBox(document: Document, box: ApprovalBox, tag: string): boolean {
  const role = roleIn(document, tag)
  // The current approver is left out on purpose of the rule: a document waiting for them is in
  // their pending box, not under progress. The reference box looks at the list itself, because
  // `roleIn` names an approver who is also a reference only as approver.
  const takesPart = role === 'drafter' || role === 'approver'
  return {
    pending: role === 'current_approver',
    drafted: role === 'drafter',
    progress: takesPart && document.status === 'pending',
    completed: takesPart && document.status === 'approved',
    rejected: takesPart && document.status === 'rejected',
    reference: role !== undefined && document.status !== 'draft' && document.references.some((reference) => reference.tag === tag),
  }[box]
}

/** It is the turn of the first group in which somebody has yet to approve. When there is none, the document is approved. */
function passOn(document: Document): void {
  const open = document.steps.filter(({ state }) => state !== 'approved')
  // With orders 1, 2, 2, 3 and the first approved, the lowest open order is 2 and both its steps
  // become pending. With nothing open this is Infinity, the loop has nothing to do and the
  // document is approved.
  const order = Math.min(...open.map((step) => step.order))
  for (const step of open) if (step.order === order) step.state = 'pending'
  document.status = open.length > 0 ? 'pending' : 'approved'
}

function end(document: Document, status: 'rejected' | 'canceled'): void {
  // No one keeps a turn in a document that has ended. Approved and rejected steps stay as they
  // are, as its record.
  for (const step of document.steps) if (step.state === 'pending') step.state = 'waiting'
  document.status = status
}

export function submit(document: Document, at: string): void {
  if (document.status !== 'draft') throw new Refusal(409, '이미 상신한 문서입니다.')
  if (document.steps.length === 0) throw new Refusal(400, '결재선이 없는 문서는 상신할 수 없습니다.')
  passOn(document)
  document.submitted_at = document.updatedAt = at
}

export function withdraw(document: Document, at: string): void {
  if (document.status !== 'pending') throw new Refusal(409, '진행 중인 문서만 회수할 수 있습니다.')
  end(document, 'canceled')
  document.updatedAt = at
}

/** One rejection ends the document. */
export function decide(document: Document, tag: string, state: 'approved' | 'rejected', comment: string, at: string): void {
  // The status is checked before the turn, so an approver who comes after the end gets 409 rather
  // than 403.
  if (document.status !== 'pending') throw new Refusal(409, '이미 결재가 끝났거나 회수된 문서입니다.')
  const step = turnOf(document, tag)
  if (!step) throw new Refusal(403, '지금 결재할 차례가 아닙니다.')
  if (state === 'rejected' && !comment) throw new Refusal(400, '반려 사유가 필요합니다.')
  // The step must change first, since `passOn` finds the next group from the states.
  Object.assign(step, { state, comment, acted_at: at })
  if (state === 'approved') passOn(document)
  else end(document, 'rejected')
  document.updatedAt = at
}
