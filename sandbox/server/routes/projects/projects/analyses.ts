/*
 * Asks the model to judge a metric from the grounds the caller supplies, and returns the answer as
 * a record with an id, an author and a time. A failed call and an answer that cannot be read as an
 * analysis both end in a 502.
 */
import { randomUUID } from 'node:crypto'
import { fieldsOf, jsonOf } from '~/platform/bridge/json-fields'
import { type MetricAnalysis, readMetricAnalysis } from '~/platform/bridge/tool-records/projects'
import type { Person } from '../../../../people/types'
import { askModel } from '../../../model/model'
import { metricAnalystRole } from '../../../model/rules/metric-analysis'
import { Refusal } from '../../../refusal'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'

export async function analyzeMetric(world: World, grounds: object, person: Person): Promise<MetricAnalysis> {
  const answer = await askModel(world, {
    door: 'server',
    system: metricAnalystRole,
    messages: [{ role: 'user', content: JSON.stringify(grounds) }],
  })
  if (!answer.ok) throw new Refusal(502, answer.error)
  // The order of the fields matters. A summary in the model's JSON replaces the raw text, while
  // the id, model, author and time come after the spread and cannot be set by the answer.
  const analysis = readMetricAnalysis({
    // A model that answers in prose gives no verdict.
    summary: answer.text,
    ...jsonOf(fieldsOf)(answer.text),
    id: randomUUID(),
    model: answer.model,
    created_by: nameOf(world, person.tag),
    created_at: isoTime(world.now()),
  })
  if (!analysis) throw new Refusal(502, 'AI 응답을 읽을 수 없습니다.')
  return analysis
}
