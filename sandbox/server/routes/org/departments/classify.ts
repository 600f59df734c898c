/*
 * Decides which departments a message in a channel concerns. Inactive departments and those that
 * don't watch the channel drop out first, then keywords are tried, and the model judges the
 * remaining departments that allow it. Nothing is stored or sent to anybody but the model, so the
 * caller decides what to do with the matches.
 */
import { askModel, modelOf } from '../../../model/model'
import { fieldsOf, textOf } from '../../../request-fields'
import type { World } from '../../../world/world'
import { type Department, type Match, routingOf } from './records'

interface Classification {
  /**
   * 'none' means that no department watches the channel, not that nothing matched. 'keyword+ai'
   * means that the model answered, even if it added no match.
   */
  method: 'none' | 'keyword' | 'keyword+ai'
  model?: string
  active_departments: number
  scoped_departments: number
  matches: Match[]
}

function watches({ channel_allowlist: allowed, channel_blocklist: blocked }: Department, channel: string): boolean {
  // The blocklist wins: a channel on both lists is not watched.
  return !blocked.includes(channel) && (allowed.length === 0 || allowed.includes(channel))
}

function matchOf({ slug, name }: Department, confidence: number, reason: string): Match {
  return { department_slug: slug, department_name: name, confidence, reason }
}

function matchByKeywords(department: Department, text: string): Match[] {
  // Keywords are found inside words and in any case: "Toner" matches "toner 주문". Several hits
  // still make one match, with all of them in its reason.
  const found = department.keywords.filter((keyword) => text.toLowerCase().includes(keyword.toLowerCase()))
  return found.length > 0 ? [matchOf(department, 1, `키워드: ${found.join(', ')}`)] : []
}

/** A model's answer may be anything. */
function verdictsIn(answer: string) {
  try {
    const { matches } = fieldsOf(JSON.parse(answer))
    return Array.isArray(matches) ? matches.map(fieldsOf) : []
  } catch {
    return []
  }
}

/** Nothing where the model is not there or fails: the keywords then decide alone. */
async function matchByModel(world: World, departments: Department[], text: string) {
  // With no department left to judge, the request to the model is saved.
  if (departments.length === 0 || !modelOf(world).hasGateway) return undefined
  // Line breaks in a description become spaces, so that each department keeps to one line of the
  // list.
  const system = [
    '부서 분류: 메시지와 관련된 부서를 {"matches":[{"slug","confidence","reason"}]} 형식의 JSON으로 답하세요.',
    ...departments.map(({ slug, description }) => `- ${slug}: ${description.replace(/\s+/g, ' ')}`),
  ].join('\n')
  const answer = await askModel(world, { door: 'server', system, messages: [{ role: 'user', content: text }] })
  if (!answer.ok) return undefined
  const verdicts = verdictsIn(answer.text)
  // Goes through the departments, not the verdicts: slugs that the model invents are ignored, and
  // a slug it names twice counts once, by its first verdict.
  const matches = departments.flatMap((department) => {
    const verdict = verdicts.find(({ slug }) => slug === department.slug)
    // A missing confidence becomes NaN, which fails the comparison below. With a minimum of 0.6, a
    // confidence of 0.6 passes and 0.5 doesn't.
    const confidence = Number(verdict?.confidence)
    return confidence >= department.min_confidence ? matchOf(department, confidence, textOf(verdict?.reason) ?? '') : []
  })
  return { model: answer.model, matches }
}

/** Channel lists first, then keywords; the model is asked only about the departments that are left. */
export async function classify(world: World, text: string, channel: string): Promise<Classification> {
  const active = [...(await routingOf(world)).departments.values()].filter((department) => department.active)
  const scoped = active.filter((department) => watches(department, channel))
  const counts = { active_departments: active.length, scoped_departments: scoped.length }
  if (scoped.length === 0) return { ...counts, method: 'none', matches: [] }

  const matches = scoped.flatMap((department) => matchByKeywords(department, text))
  // Departments already matched by keyword are left out, so none appears twice in the result.
  const left = scoped.filter(({ slug, ai_enabled }) => ai_enabled && !matches.some((match) => match.department_slug === slug))
  const byModel = await matchByModel(world, left, text)
  if (!byModel) return { ...counts, method: 'keyword', matches }
  return { ...counts, method: 'keyword+ai', model: byModel.model, matches: [...matches, ...byModel.matches] }
}
