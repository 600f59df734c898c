/*
 * Serves performance reviews: listing, opening, editing, moving between states, peer feedback and
 * the AI summary. Apart from the list and the creation of a review, each route goes through
 * visitReview, which finds the review and works out what the viewer is to it and may do in its
 * present state. Handlers then refuse first and change the stored review in place afterwards, so a
 * refused request leaves the book as it was. The shared table in review-states decides moves and
 * rights, and records.ts works out the final score.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { listOf, numberOf } from '~/platform/bridge/json-fields'
import { type PerformanceReview, type ReviewGoal, readGoal } from '~/projects/employee-performance/records'
import { offeredMoves, reviewRights, reviewRoles } from '~/projects/employee-performance/review/review-states'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { oneOf, requiredText, textOf } from '../../../request-fields'
import { nameOf } from '../../../world/records'
import { base, periodIn, refuseUnless, visitOf } from './access'
import { finalScoreOf } from './records'
import { summarise } from './summary'

const goalsIn = listOf(readGoal)

/** The list is replaced, but what a goal has reached stays. */
function withGoals(stored: ReviewGoal[], sent: ReviewGoal[]): ReviewGoal[] {
  // The sent list decides which goals remain and in what order, so a stored goal missing from it
  // is dropped.
  return sent.map((goal) => {
    const { title, description, weight } = goal
    // The stored goal is spread first and the three editable fields last. A goal stored at
    // progress 60 and sent again with weight 40 and progress 0 keeps its 60 and takes the 40. An
    // id not yet stored is taken as sent.
    return { ...(stored.find(({ id }) => id === goal.id) ?? goal), title, description, weight }
  })
}

/**
 * Returns new goals and leaves the stored ones alone, so that the caller can compare the two
 * before it decides to save. Both checks cover the whole batch first: one unknown id or one
 * progress of 101 refuses all the updates.
 */
function withProgress(stored: ReviewGoal[], updates: ReviewGoal[]): ReviewGoal[] {
  if (updates.some((update) => !stored.some(({ id }) => id === update.id))) throw new Refusal(404, '목표를 먼저 저장하세요.')
  if (updates.some(({ progress }) => progress < 0 || progress > 100)) throw new Refusal(400, '달성률은 0에서 100 사이여야 합니다.')
  return stored.map((goal) => {
    // A goal without an update falls back to itself and comes out unchanged.
    const { progress, status, self_score, manager_score } = updates.find(({ id }) => id === goal.id) ?? goal
    // A null score in an update means nothing new, so the earlier score stays. That lets the
    // subject and the manager each send their own score without wiping the other's.
    return { ...goal, progress, status, self_score: self_score ?? goal.self_score, manager_score: manager_score ?? goal.manager_score }
  })
}

/** Reviews, under the same table of moves and rights that the screens go by. */
export function reviewRoutes(context: Context): void {
  const { app, world } = context

  // Adds the review, the viewer's roles and the resulting rights to the visit. The rights are
  // worked out for the state at this moment, so they are out of date once a handler changes the
  // state.
  async function visitReview(request: FastifyRequest) {
    const visit = await visitOf(context, request)
    const { book, viewer, fields, oversees } = visit
    const review = book.reviews.find(({ id }) => id === fields.id)
    if (!review) throw new Refusal(404, '평가를 찾을 수 없습니다.')
    // Being a manager is relative here: it is set anew for each review from whether the viewer
    // oversees its subject.
    const roles = reviewRoles({ ...viewer, is_manager: oversees(review.subject_tag) }, review.subject_tag)
    return { ...visit, review, roles, rights: reviewRights(review.state, roles) }
  }

  app.get(`${base}/reviews`, async (request) => {
    const { book, viewer, fields, oversees } = await visitOf(context, request)
    // Own reviews and those of people the viewer oversees come first through the filter, then the
    // optional narrowing by subject and state. An absent or empty filter lets everything through.
    const reviews = book.reviews
      .filter(({ subject_tag }) => subject_tag === viewer.user_tag || oversees(subject_tag))
      .filter((review) => (['subject_tag', 'state'] as const).every((name) => !fields[name] || fields[name] === review[name]))
    return { reviews }
  })

  app.post(`${base}/reviews`, async (request) => {
    const { book, fields, oversees } = await visitOf(context, request)
    const subject_tag = requiredText(fields, 'subject_tag')
    const cycle_id = requiredText(fields, 'cycle_id')
    // Refused before the tag is looked up, so someone without oversight gets the same answer
    // whether or not the person exists.
    refuseUnless(oversees(subject_tag))
    if (!world.people.has(subject_tag)) throw new Refusal(404, '사용자를 찾을 수 없습니다.')
    // One review per person and cycle. Nothing is awaited between this check and the insertion
    // below, so two requests at once cannot both pass.
    if (book.reviews.some((known) => known.subject_tag === subject_tag && known.cycle_id === cycle_id))
      throw new Refusal(409, '이 사이클의 평가가 이미 있습니다.')
    const review: PerformanceReview = {
      id: randomUUID(),
      cycle_id,
      period: periodIn(fields),
      subject_tag,
      subject_name: nameOf(world, subject_tag),
      state: 'draft',
      overall_score: null,
      goals: [],
      self_assessment: null,
      manager_review: null,
      ai_summary: null,
    }
    // Put at the front because the book keeps its reviews newest first.
    book.reviews.unshift(review)
    return { review }
  })

  app.get(`${base}/reviews/:id`, async (request) => {
    const { review, roles, rights } = await visitReview(request)
    refuseUnless(roles.isSubject || rights.isReviewer)
    return review
  })

  app.patch(`${base}/reviews/:id`, async (request) => {
    const { review, roles, rights, fields } = await visitReview(request)
    refuseUnless(roles.isSubject || rights.isReviewer)
    // One kind of change per request: with several of these fields present, the first branch that
    // matches is carried out and the rest are ignored.
    if ('goals' in fields) {
      refuseUnless(rights.editsGoals)
      review.goals = withGoals(review.goals, goalsIn(fields.goals))
    } else if ('goal_updates' in fields) {
      // The updated goals keep the key order of the stored ones, as each is spread from its stored
      // goal. Equal values therefore give equal JSON, which the comparison below depends on.
      const goals = withProgress(review.goals, goalsIn(fields.goal_updates))
      // A closed review takes what it already holds.
      if (!rights.movesProgress && JSON.stringify(goals) !== JSON.stringify(review.goals)) throw new Refusal(409, '확정된 평가입니다.')
      review.goals = goals
    } else if ('self_assessment' in fields) {
      refuseUnless(roles.isSubject)
      review.self_assessment = textOf(fields.self_assessment) || null
    } else if ('manager_review' in fields) {
      refuseUnless(rights.isReviewer)
      review.manager_review = textOf(fields.manager_review) || null
    }
    return { review }
  })

  app.post(`${base}/reviews/:id/transition`, async (request) => {
    const { book, review, roles, fields } = await visitReview(request)
    // The offer depends on both the present state and the viewer's roles, so a step that is valid
    // for someone else is refused here too.
    const to = oneOf(offeredMoves(review.state, roles), fields.to)
    if (!to) throw new Refusal(403, '허용되지 않는 상태 전환입니다.')
    review.state = to
    // A number sent by the caller wins. Otherwise a composite of 80 and a goal attainment of 70
    // give 75, and with neither known the score stays null.
    if (to === 'finalized') review.overall_score = numberOf(fields.overall_score) ?? finalScoreOf(book, review)
    return { review }
  })

  app.post(`${base}/reviews/:id/peer`, async (request) => {
    const { book, viewer, review, rights, fields } = await visitReview(request)
    refuseUnless(rights.givesPeerFeedback)
    // Compared strictly against whole numbers, so 4.5 and the text "4" are both refused.
    const rating = [1, 2, 3, 4, 5].find((value) => value === fields.rating)
    if (!rating) throw new Refusal(400, '평점은 1에서 5 사이여야 합니다.')
    // Keyed by author, so a second feedback from the same person replaces the first instead of
    // counting twice in the average.
    const given = new Map(book.peerFeedback.get(review.id)).set(viewer.user_tag, { rating, body: textOf(fields.body) ?? '' })
    book.peerFeedback.set(review.id, given)
    return { ok: true }
  })

  app.post(`${base}/reviews/:id/ai`, async (request) => {
    const { book, review, rights } = await visitReview(request)
    refuseUnless(rights.isReviewer)
    // Assigned only after the model has answered. If summarise throws, the earlier summary
    // remains.
    review.ai_summary = await summarise(world, book, review)
    return { ai_summary: review.ai_summary }
  })
}
