/*
 * Builds the book the sandbox starts with: profiles, weights, reviews at various stages and twelve
 * months of snapshots. The order is fixed by what reads what. Snapshots need the profiles, the
 * weights and the goals in the reviews, while the final scores need the snapshots and so are
 * filled in last.
 */
import { halfYearLabel, periodOf, shiftPeriod } from '~/projects/employee-performance/periods'
import type { PerformanceReview } from '~/projects/employee-performance/records'
import { blankGoal } from '~/projects/employee-performance/review/goals'
import { type ReviewState, reviewStates } from '~/projects/employee-performance/review/review-states'
import { createDice } from '../../../../people/dice'
import { employeesOf } from '../../../company/organisation'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { finalScoreOf, newProfile, type PerformanceBook } from './records'
import { computeMonth } from './scores'

/**
 * Counts the current month, so the oldest one kept lies eleven months back.
 */
const monthsKept = 12

/** Whose review has come how far in this half year. The others have none yet. */
const reviewPlans: [tag: string, ReviewState][] = [
  ['subin.oh', 'draft'],
  ['garam.moon', 'goals_set'],
  ['jiwoo.han', 'self_review'],
  ['minseo.namgung', 'self_review'],
  ['jian.song', 'peer_review'],
  ['doyun.lee', 'manager_review'],
  ['bora.hwang', 'manager_review'],
  ['yujin.jung', 'calibration'],
  ['eunjae.jo', 'finalized'],
  ['taekyung.yoon', 'acknowledged'],
]

/**
 * The weights add up to 100. Progress of 80, 60 and 100 in this order gives an attainment of (4000
 * + 1800 + 2000) / 100 = 78.
 */
const usualGoals = Object.entries({
  '맡은 일을 약속한 날짜에 끝내기': 50,
  '고객 요청에 하루 안에 답하기': 30,
  '업무 노하우를 문서로 남기기': 20,
})

function reviewOf(world: World, tag: string, state: ReviewState, period: string): PerformanceReview {
  const dice = createDice(tag)
  // Strictly later in the order of reviewStates. A review that is still in self_review has no
  // self-assessment yet, whereas one in peer_review does.
  const isPast = (step: ReviewState) => reviewStates.indexOf(state) > reviewStates.indexOf(step)
  // The overall score stays null here, since the snapshot it is worked out from does not exist
  // yet.
  return {
    id: `review-${tag}`,
    cycle_id: halfYearLabel(period),
    period,
    subject_tag: tag,
    subject_name: nameOf(world, tag),
    state,
    overall_score: null,
    goals: (isPast('draft') ? usualGoals : []).map(([title, weight], place) => ({
      ...blankGoal(),
      id: `g${place}`,
      title,
      weight,
      progress: dice.between(11, 20) * 5,
    })),
    self_assessment: isPast('self_review') ? '일정은 대체로 지켰습니다.\n문서화는 다음 반기에 더 신경 쓰겠습니다.' : null,
    manager_review: isPast('manager_review') ? '바쁜 시기에도 동료와 고객에게 빠르게 답했습니다.' : null,
    ai_summary: null,
  }
}

/** Those outside every team have no profile yet. */
export function seedPerformance(world: World): PerformanceBook {
  const period = periodOf(world.now())
  const profiles = employeesOf(world)
    .map(({ tag }) => newProfile(world, tag))
    .filter(({ department_slug }) => department_slug)
  // The reviews must be in the book before any month is computed, because their goals feed one of
  // the measures. A plan for somebody who is not in this world is skipped.
  const book: PerformanceBook = {
    profiles: new Map(profiles.map((profile) => [profile.user_tag, profile])),
    weights: { execution: 30, collaboration: 20, impact: 20, reliability: 15, goal: 15 },
    snapshots: new Map(),
    reviews: reviewPlans.filter(([tag]) => world.people.has(tag)).map(([tag, state]) => reviewOf(world, tag, state, period)),
    peerFeedback: new Map(),
  }
  // Months outside the review's half year find no review, so their goal measure has no value.
  for (let back = 0; back < monthsKept; back += 1) {
    const month = shiftPeriod(period, -back)
    book.snapshots.set(month, computeMonth(world, book, month))
  }
  // The same score that the transition route gives when a review is finalized without a number of
  // its own.
  for (const review of book.reviews) {
    if (review.state === 'finalized' || review.state === 'acknowledged') review.overall_score = finalScoreOf(book, review)
  }
  return book
}
