import type { ChatTurn } from '~/platform/bridge/namespaces/assistant'
import { modulesIn } from '../find-modules'
import { fieldsOf, textOf } from '../request-fields'
import { perWorld } from '../world/per-world'
import type { World } from '../world/world'
import { type Prompt, type Rule, type RuleAnswer, standInNotice } from './rule'
import type { AnswerPlan } from './switches'

/** Wherever a tool shows which model answered. */
export const standInName = 'sandbox-stand-in'

/** In the form in which the gateway and the desktop host hand it on. `dictated` text comes from a test, and may be passed off as a model's. */
type ModelAnswer = { ok: true; text: string; model: string; dictated: boolean } | { ok: false; error: string }

interface ModelState {
  hasGateway: boolean
  hasGpu: boolean
  plans: AnswerPlan[]
  /** The latest, the oldest first. */
  prompts: Prompt[]
}

export const modelOf = perWorld((): ModelState => ({ hasGateway: true, hasGpu: true, plans: [], prompts: [] }))

const promptsKept = 200
const noRule: RuleAnswer = { prose: '이 요청에 답할 규칙이 없습니다.' }

/** There is no language model here: plain rules answer, behind every door, unless a test has planned otherwise. */
export async function askModel(world: World, prompt: Prompt): Promise<ModelAnswer> {
  const { plans, prompts } = modelOf(world)
  if (prompts.push(prompt) > promptsKept) prompts.shift()
  const place = plans.findIndex(({ door = prompt.door }) => door === prompt.door)
  const { text, error, delayMs }: AnswerPlan = (place < 0 ? undefined : plans.splice(place, 1)[0]) ?? {}
  if (delayMs) await new Promise<void>((resolve) => world.at(world.now() + delayMs, resolve))
  if (error !== undefined) return { ok: false, error }
  return { ok: true, text: text ?? written(await answerByRule(prompt)), model: standInName, dictated: text !== undefined }
}

let rules: Promise<Rule[]> | undefined

async function loadRules(): Promise<Rule[]> {
  const modules = await modulesIn(new URL('./rules/', import.meta.url))
  return Promise.all(modules.map((module): Promise<Rule> => import(module.href)))
}

async function answerByRule(prompt: Prompt): Promise<RuleAnswer> {
  rules ??= loadRules()
  for (const rule of await rules) {
    const answer = rule.answer(prompt)
    if (answer) return answer
  }
  return noRule
}

function written(answer: RuleAnswer): string {
  if ('prose' in answer) return `${answer.prose}\n\n${standInNotice}`
  const json = JSON.stringify(answer.json)
  return answer.fenced ? `\`\`\`json\n${json}\n\`\`\`` : json
}

/** The `messages` of a request. */
export function turnsOf(messages: unknown): ChatTurn[] {
  if (!Array.isArray(messages)) return []
  return messages.map(fieldsOf).map(({ role, content }) => ({ role: textOf(role) ?? 'user', content: textOf(content) ?? '' }))
}
