import type { LeaveRequest } from '../records'
import { leaveApi } from '../service'

/** What people do with their own requests. */
export const ownActions = {
  submit: { send: leaveApi.submitDraft, done: '제출했습니다. 승인을 기다립니다.' },
  remove: { send: leaveApi.remove, done: '계획을 삭제했습니다.' },
  recall: { send: leaveApi.recall, done: '제출을 회수해 계획으로 되돌렸습니다.' },
  cancel: { send: leaveApi.cancel, done: '휴가를 취소했습니다.' },
}

export type OwnAction = keyof typeof ownActions

/** Approved leave can be cancelled up to its first day. */
export function offeredActions({ status, start_date }: Pick<LeaveRequest, 'status' | 'start_date'>, today: string): (OwnAction | 'edit')[] {
  if (status === 'draft') return ['submit', 'edit', 'remove']
  if (status === 'pending') return ['recall', 'cancel']
  return status === 'approved' && start_date >= today ? ['cancel'] : []
}
