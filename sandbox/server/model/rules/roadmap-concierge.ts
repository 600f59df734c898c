import { type Prompt, questionOf, type RuleAnswer } from '../rule'

interface Item {
  id: string
  title: string
  /** "🔴 즉시 (한 달) · 진행 중 · 40% (1주)" */
  state: string
  description: string
}

const itemPattern = /^### \[(.+?)\] (.+)\n(.+)\n(.*)/gm

const itemsIn = (system: string): Item[] =>
  [...system.matchAll(itemPattern)].map(([, id = '', title = '', state = '', description = '']) => ({ id, title, state, description }))

const named = ({ id, title }: Item) => `[${id}] ${title}`
const quoted = (item: Item) => `${named(item)} — ${item.state}${item.description ? `\n${item.description}` : ''}`

/** Takes the form from the prompt, with yesterday's progress that stands in it already. */
function brief(system: string, items: Item[]): string {
  const progressed = /^🌅 어제 진행\n[\s\S]+?(?=\n\n)/m.exec(system)?.[0] ?? ''
  const open = items.filter(({ state }) => /대기|진행 중/.test(state))
  const soonFirst = [...open.filter(({ state }) => state.includes('즉시')), ...open.filter(({ state }) => !state.includes('즉시'))]
  const blocked = items.filter(({ state }) => state.includes('막힘'))
  const lines = (chosen: Item[]) => (chosen.length ? chosen.map((item) => `- ${named(item)}`) : ['- 없음'])
  return [progressed, '', '🎯 오늘 추천 (3건)', ...lines(soonFirst.slice(0, 3)), '', '🚧 막힌 곳', ...lines(blocked)].join('\n')
}

/** Answers about the roadmap by quoting and counting the items of the system text; later questions come without them. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  const { system } = prompt
  if (!system.includes('"vision" 업무 시스템')) return undefined
  const items = itemsIn(system)
  const question = questionOf(prompt)
  if (system.includes('오늘 아침 브리핑')) return { prose: brief(system, items) }

  const candidates = /1차 후보: (.+?)\. /.exec(system)?.[1]?.split(', ')
  if (candidates) {
    const chosen = candidates.flatMap((id) => items.find((item) => item.id === id) ?? [])
    return { prose: chosen.map((item, place) => `${place + 1}. \`${named(item)}\` — ${item.state}`).join('\n') }
  }
  if (question.includes('막힌')) {
    const blocked = items.filter(({ state }) => state.includes('막힘'))
    return { prose: blocked.length ? blocked.map(quoted).join('\n\n') : '막힌 항목이 없습니다.' }
  }
  const asked = items.filter(({ id, title }) => question.includes(id) || question.includes(title))
  if (asked.length) return { prose: asked.map(quoted).join('\n\n') }
  const counts = /^전체 \d+건 · .+$/m.exec(system)?.[0]
  return counts && /몇|상태|현황/.test(question) ? { prose: counts } : undefined
}
