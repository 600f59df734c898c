/*
 * Turns approval data into the words, colours and times shown on screen. The tables are looked up
 * by box, status or step type, and the name functions fall back to the drafter's tag. Both time
 * formatters share `formatTime`, so a time that can't be read is handled in one place.
 */
import { formatHm } from '~/foundation/dates/local-days'
import { formatDateTimeLong } from '~/foundation/format/time'
import { tagTones } from '~/foundation/kit/marks/Tag'
import { shortUserTag } from '~/foundation/people/user-tag'
import { withKey } from '~/foundation/text/tell-apart'
import type { ApprovalBox, ApprovalDocument, LineStep } from '~/platform/bridge/tool-records/approvals'

export const approvalBoxLabels: Record<ApprovalBox, string> = {
  pending: '결재대기',
  drafted: '기안함',
  progress: '진행함',
  completed: '완료함',
  rejected: '반려함',
  reference: '수신참조',
}

/**
 * Keyed by plain text, so a status without an entry still compiles and is undefined when looked
 * up. The same holds for the tones below.
 */
export const approvalStatusLabels: Record<string, string> = {
  draft: '임시저장',
  pending: '진행중',
  approved: '승인완료',
  rejected: '반려',
  canceled: '회수',
}

export const approvalStatusTones: Record<string, string> = {
  draft: tagTones.slate,
  pending: tagTones.amber,
  approved: tagTones.emerald,
  rejected: tagTones.rose,
  canceled: 'border-slate-200 bg-slate-50 text-muted',
}

/**
 * Keyed by the type itself: a new step type doesn't compile until it has a label here.
 */
export const stepTypeLabels: Record<LineStep['type'], string> = { approval: '결재', agreement: '합의' }

/**
 * `||` lets an empty name fall back to the tag too, which `??` would not.
 */
export const drafterName = (document: ApprovalDocument): string => document.drafter_name || document.drafter_tag

/** For the document itself: it may be a namesake's, of whom no list knows. */
export const drafterWithTag = ({ drafter_name, drafter_tag }: ApprovalDocument): string =>
  drafter_name ? withKey(drafter_name, shortUserTag(drafter_tag)) : drafter_tag

function formatTime(time: string | undefined, format: (date: Date) => string): string {
  // Text that doesn't parse gives a date whose time is NaN, so `format` is called with valid dates
  // only.
  const date = new Date(time ?? '')
  return Number.isNaN(date.getTime()) ? '' : format(date)
}

export const formatApprovalTime = (time?: string): string => formatTime(time, (date) => formatDateTimeLong(date.getTime()))

/** "3/7 09:05" */
export const formatListTime = (time?: string): string =>
  formatTime(time, (date) => `${date.getMonth() + 1}/${date.getDate()} ${formatHm(date)}`)
