/*
 * Turns the roadmap into text for a language model. A fixed system prompt sets the rules, a
 * summary lists the items under their projects, and two task prompts put their instructions below
 * that same summary. The summary chooses and orders the items once for the whole roadmap, and each
 * project section is then filled from that one list. The task prompts also draw on the briefing
 * helpers, for first candidates and for recent progress.
 */
import { progressSinceYesterday } from '../briefing/recent-progress'
import { recommendVisionItems } from '../briefing/recommend'
import type { VisionItem, VisionProject } from '../data/records'
import { isActive, priorityLabels, statusLabels } from '../data/vocabulary'

/**
 * The "[ID] title" form asked for here is the one that `itemLines` writes in its headings, so the
 * model can copy it from the summary.
 */
export const conciergeSystemPrompt = `당신은 사용자의 "vision" 업무 시스템을 돌보는 컨시어지입니다. 사용자는 메신저의 vision 플러그인으로 상용화 로드맵, 차별화 비전, 지난 세션의 패치 이력을 관리합니다.

항목은 이런 필드를 가집니다.
- id: CR-2, VB-1, S-3 같은 식별자
- title, description, category: 제목, 설명, 분류
- priority: immediate(한 달), quarter(3개월), half(6개월), year(1년), someday(언젠가)
- status: todo(대기), in_progress(진행 중), done(완료), blocked(막힘), cancelled(취소)
- progress: 0~100
- effort: 예상 소요 (예: "1주", "3일"), 없을 수 있음
- dependencies: 먼저 끝나야 하는 항목의 id 목록

답변 규칙:
- 한국어로 간결하고 실용적으로 답합니다. 코드 블록과 Markdown을 써도 됩니다.
- 항목을 말할 때는 언제나 "[ID] 제목" 형식으로 씁니다. 예: "[CR-2] 메시지 드래프트"
- 추측에는 "추측:"을 붙입니다.
- 추천할 때는 남은 시간, 우선순위, 의존 관계를 함께 따집니다.
- 질문에 맞는 길이로 답합니다. 짧은 질문에는 짧게 답합니다.`

/**
 * Counts over all projects together, not for each.
 */
const mostItems = 80
const longestDescription = 200
const mostDecisions = 3

/**
 * Missing effort, dependencies, description or decisions leave out their part altogether. The
 * empty text at the end becomes a blank line between items once the lines are joined.
 */
function itemLines(item: VisionItem): string[] {
  const { id, title, priority, status, progress, effort, dependencies, description, decisions } = item
  const waitsFor = dependencies.length ? ` deps=[${dependencies.join(',')}]` : ''
  // A description of exactly 200 characters stays whole and gets no "…"; one of 201 loses its last
  // character and gets the mark.
  const isLong = description !== undefined && description.length > longestDescription
  return [
    `### [${id}] ${title}`,
    `${priorityLabels[priority]} · ${statusLabels[status]} · ${progress}%${effort ? ` (${effort})` : ''}${waitsFor}`,
    ...(description ? [description.slice(0, longestDescription) + (isLong ? '…' : '')] : []),
    ...(decisions.length ? ['결정:', ...decisions.slice(-mostDecisions).map(({ text }) => `  - ${text}`)] : []),
    '',
  ]
}

function projectLines(id: string, listed: readonly VisionItem[], projects: readonly VisionProject[]): string[] {
  // Items may name a project that is not in the list; their section is then headed by the bare id,
  // so they still show.
  const project = projects.find((project) => project.id === id)
  const items = listed.filter(({ project_id }) => project_id === id)
  return [`## ${project?.name ?? id}`, ...(project?.description ? [`> ${project.description}`] : []), '', ...items.flatMap(itemLines)]
}

/** The roadmap as a language model reads it. Of a long one the open items are told first, and the last ones left out. */
export function buildVisionStateSummary(items: readonly VisionItem[], projects: readonly VisionProject[]): string {
  const active = items.filter(isActive)
  // With 70 active items and 30 others, all 70 are listed and then the first 10 of the rest.
  // Within both groups the given order stays.
  const listed = [...active, ...items.filter((item) => !isActive(item))].slice(0, mostItems)
  // A Set keeps the order of first appearance, so projects with active items come first. A project
  // whose items were all cut gets no section.
  const projectIds = [...new Set(listed.map(({ project_id }) => project_id))]
  // Counts over all items rather than the listed ones, so the totals stay right when the list is
  // cut.
  const count = (status: VisionItem['status']) => items.filter((item) => item.status === status).length
  const immediate = active.filter(({ priority }) => priority === 'immediate').length
  return [
    '## 현재 상태',
    `전체 ${items.length}건 · 즉시 우선순위 활성 ${immediate}건 · 진행 중 ${count('in_progress')}건 · 막힘 ${count('blocked')}건 · 완료 ${count('done')}건`,
    '',
    ...projectIds.flatMap((id) => projectLines(id, listed, projects)),
    ...(items.length > mostItems ? [`(전체 ${items.length}건 중 ${mostItems}건만 표시 — 활성 우선)`] : []),
  ].join('\n')
}

const task = (items: readonly VisionItem[], projects: readonly VisionProject[], lines: string[]) =>
  [buildVisionStateSummary(items, projects), '', '---', '', '## 작업', ...lines].join('\n')

export function buildVisionRecommendPrompt(items: readonly VisionItem[], projects: readonly VisionProject[], count = 3): string {
  // The same `count` limits the candidates and is named in the instruction.
  const candidates = recommendVisionItems({ items }, count).map(({ item }) => item.id)
  return task(items, projects, [
    `사용자가 지금 시작하면 좋은 작업 ${count}개를 추천하세요.`,
    `휴리스틱이 고른 1차 후보: ${candidates.join(', ')}. 동의하면 근거를 보태고, 아니면 다른 항목을 이유와 함께 고르세요.`,
    '추천마다 번호를 붙여 한 줄로 씁니다: 1. `[ID] 제목` — 한 줄 이유 + 첫 단계',
    '다섯 문장 안에서 끝내세요.',
  ])
}

/**
 * Only the part about yesterday is filled in here; the recommended and blocked parts are patterns
 * that the model completes from the summary.
 */
export function buildVisionBriefingPrompt(items: readonly VisionItem[], projects: readonly VisionProject[]): string {
  const progressed = progressSinceYesterday(items).map(({ id, title, from, to }) => `- [${id}] ${title}: ${from}% → ${to}%`)
  return task(items, projects, [
    '오늘 아침 브리핑을 아래 형식 그대로 쓰세요.',
    '',
    '🌅 어제 진행',
    ...(progressed.length ? progressed : ['- (변경 없음)']),
    '',
    '🎯 오늘 추천 (3건)',
    '- [ID] 제목 — 첫 단계',
    '',
    '🚧 막힌 곳',
    '- [ID] 제목 — 막힌 이유와 푸는 방법 하나',
    '',
    '마지막은 응원 한 문장으로 맺으세요.',
  ])
}
