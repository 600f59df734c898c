/*
 * Has the model write the overall opinion on a review from facts held in the book. The facts go
 * out as one labelled line each, and the answer comes back as a structured summary with the
 * model's name on it. Nothing is stored here; the caller keeps the result.
 */
import { jsonOf } from '~/platform/bridge/json-fields'
import { metricLabel } from '~/projects/employee-performance/metrics'
import { type PerformanceReview, type ReviewAiSummary, readAiSummary } from '~/projects/employee-performance/records'
import { askModel } from '../../../model/model'
import { Refusal } from '../../../refusal'
import type { World } from '../../../world/world'
import { mean, type PerformanceBook, snapshotOf } from './records'

const system = '성과 평가의 종합의견을 narrative, strengths, improvements, coaching을 가진 JSON으로 작성하세요.'

/**
 * Leaves out whatever is unknown instead of sending a null or a zero that the model could take for
 * a result. Peer feedback goes in as an average rating, without authors or texts.
 */
function factsOf(book: PerformanceBook, { id, subject_tag, subject_name, period, goals }: PerformanceReview): string[] {
  const snapshot = snapshotOf(book, subject_tag, period)
  const rating = mean([...(book.peerFeedback.get(id)?.values() ?? [])].map((feedback) => feedback.rating))
  return [
    `[대상] ${subject_name}`,
    ...(snapshot ? [`[요약] 종합점수: ${snapshot.composite}`] : []),
    ...(rating === null ? [] : [`[요약] 동료 평점: ${rating}`]),
    ...(snapshot?.metrics ?? []).flatMap(({ key, normalized }) => (normalized === null ? [] : `[지표] ${metricLabel(key)}: ${normalized}`)),
    ...goals.map(({ title, progress }) => `[목표] ${title}: ${progress}`),
  ]
}

/** Whatever the model answers outside the form becomes the narrative. */
export async function summarise(world: World, book: PerformanceBook, review: PerformanceReview): Promise<ReviewAiSummary> {
  const answer = await askModel(world, { door: 'server', system, messages: [{ role: 'user', content: factsOf(book, review).join('\n') }] })
  if (!answer.ok) throw new Refusal(502, answer.error)
  const summary = jsonOf(readAiSummary)(answer.text) ?? { narrative: answer.text, strengths: [], improvements: [], coaching: [] }
  // The model's name comes last, so it replaces any such field in the answer.
  return { ...summary, model: answer.model }
}
