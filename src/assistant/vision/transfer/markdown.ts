/*
 * Renders an export as a Markdown document by building arrays of lines from the top down and
 * joining them once at the end. Each project yields a heading, then its priorities, then a task
 * line with nested details for each item. Empty strings in the arrays become the blank lines that
 * part headings from lists.
 */
import type { VisionDecision, VisionItem, VisionProject } from '../data/records'
import { priorityLabels, statusLabels, type VisionStatus, visionPriorities } from '../data/vocabulary'
import { dayOnly } from '../detail/times'
import type { VisionExport } from './export'

/**
 * The two entries after the spread win over the plain labels.
 */
const statusWords: Record<VisionStatus, string> = { ...statusLabels, done: '✅ 완료', blocked: '🚧 막힘' }
/**
 * The last ones in the list are shown, while the count above them covers all: of five decisions,
 * the line says 5 and the third to fifth follow.
 */
const mostDecisions = 3

/** A line break would end the list that the text stands in. */
const inOneLine = (text: string) =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
    .join(' ')

/**
 * Four spaces put a decision below the count line, which has two, and that below its item, which
 * has none.
 */
const decisionLine = ({ text, at, by }: VisionDecision) => `    - ${inOneLine(text)} _(${dayOnly(at)} · ${by})_`

function itemLines(item: VisionItem): string[] {
  const { id, title, status, progress, effort, description, dependencies, decisions } = item
  const box = status === 'done' ? '[x]' : '[ ]'
  // Joined before it is tested, so a description of nothing but blank lines gives no line at all.
  const details = description ? inOneLine(description) : ''
  return [
    `- ${box} **[${id}]** ${title} — ${statusWords[status]} · ${progress}%${effort ? ` · ${effort}` : ''}`,
    ...(details ? [`  - ${details}`] : []),
    ...(dependencies.length ? [`  - 의존: ${dependencies.join(', ')}`] : []),
    ...(decisions.length ? [`  - 결정 ${decisions.length}건`, ...decisions.slice(-mostDecisions).map(decisionLine)] : []),
  ]
}

function projectLines({ name, description, archived }: VisionProject, items: VisionItem[]): string[] {
  // A project without items gets no heading, though the count at the top of the document includes
  // it.
  if (!items.length) return []
  // The order of visionPriorities sets the order of the headings, and a priority without items is
  // left out.
  const groups = visionPriorities.flatMap((priority) => {
    const ofPriority = items.filter((item) => item.priority === priority)
    return ofPriority.length ? [`### ${priorityLabels[priority]}`, '', ...ofPriority.flatMap(itemLines), ''] : []
  })
  return [`## ${archived ? '📁 ' : ''}${name}`, ...(description ? [`> ${description}`] : []), '', ...groups]
}

/** The roadmap for people and documents: a heading for each project and priority, and a task list below it. */
export function visionToMarkdown({ exported_at, projects, items }: VisionExport): string {
  return [
    `# Vision Export — ${exported_at.slice(0, 10)}`,
    '',
    `프로젝트 ${projects.length}개 · 항목 ${items.length}개`,
    '',
    ...projects.flatMap((project) =>
      projectLines(
        project,
        items.filter(({ project_id }) => project_id === project.id),
      ),
    ),
  ].join('\n')
}
