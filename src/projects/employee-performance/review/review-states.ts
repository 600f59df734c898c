/*
 * Models a review as a series of states, with the roles that may move it on and the rights they
 * have along the way. reviewRoles turns an identity into roles, and those roles together with the
 * review's state decide the answers of offeredMoves and reviewRights. Nothing here is stored or
 * sent. States come in as plain strings, so one that isn't listed gets no moves and is shown under
 * its raw name.
 */
import type { PerformanceIdentity, PerformanceReview } from '../records'

export const reviewStates = [
  'draft',
  'goals_set',
  'self_review',
  'peer_review',
  'manager_review',
  'calibration',
  'finalized',
  'acknowledged',
] as const
export type ReviewState = (typeof reviewStates)[number]

export const reviewStateLabels: Record<ReviewState, string> = {
  draft: '초안',
  goals_set: '목표 설정',
  self_review: '자기평가',
  peer_review: '동료평가',
  manager_review: '관리자평가',
  calibration: '보정',
  finalized: '확정',
  acknowledged: '확인 완료',
}

export function reviewStateLabel(state: string): string {
  const known = reviewStates.find((candidate) => candidate === state)
  return known ? reviewStateLabels[known] : state
}

/** In which capacity somebody sees a review. */
export interface ReviewRoles {
  isSubject: boolean
  /** A manager who also belongs to HR acts as HR only. */
  isManager: boolean
  isHr: boolean
}

export const subjectOnly: ReviewRoles = { isSubject: true, isManager: false, isHr: false }

/**
 * Being the subject is judged apart from the other two, so somebody from HR who opens their own
 * review is both isSubject and isHr.
 */
export function reviewRoles({ user_tag, is_manager, is_hr }: PerformanceIdentity, subjectTag: string): ReviewRoles {
  return { isSubject: user_tag === subjectTag, isManager: is_manager && !is_hr, isHr: is_hr }
}

type Role = keyof ReviewRoles
const reviewers: Role[] = ['isManager', 'isHr']

/** In the order of their buttons. Any one of the roles will do. */
const reviewTransitions: readonly { from: ReviewState; to: ReviewState; roles: Role[] }[] = [
  { from: 'draft', to: 'goals_set', roles: reviewers },
  { from: 'goals_set', to: 'self_review', roles: reviewers },
  { from: 'self_review', to: 'peer_review', roles: reviewers },
  { from: 'self_review', to: 'manager_review', roles: reviewers },
  { from: 'peer_review', to: 'manager_review', roles: reviewers },
  { from: 'manager_review', to: 'calibration', roles: ['isHr'] },
  { from: 'calibration', to: 'finalized', roles: ['isHr'] },
  { from: 'finalized', to: 'acknowledged', roles: ['isSubject'] },
]

/**
 * Filtering keeps the order of the table. From 'self_review' a manager gets ['peer_review',
 * 'manager_review'], while from 'calibration' only HR gets a move.
 */
export function offeredMoves(state: string, viewer: ReviewRoles): ReviewState[] {
  return reviewTransitions.filter(({ from, roles }) => from === state && roles.some((role) => viewer[role])).map(({ to }) => to)
}

export function reviewRights(state: string, { isSubject, isManager, isHr }: ReviewRoles) {
  const isReviewer = isManager || isHr
  const isOpen = state !== 'finalized' && state !== 'acknowledged'
  // Peer feedback doesn't depend on isOpen: a reviewer may give it in every state, others only
  // during 'peer_review', and the subject never.
  return {
    isReviewer,
    editsGoals: isReviewer && isOpen,
    movesProgress: (isReviewer || isSubject) && isOpen,
    givesPeerFeedback: !isSubject && (isReviewer || state === 'peer_review'),
  }
}

/**
 * Order and length stay as they were; a review that isn't in the list is not added.
 */
export const withReview = (reviews: readonly PerformanceReview[], changed: PerformanceReview) =>
  reviews.map((review) => (review.id === changed.id ? changed : review))
