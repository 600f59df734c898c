import { type Prompt, questionOf, type RuleAnswer } from '../rule'

const headings = { high: '먼저 풀 것', medium: '이번 주에 정할 것', low: '지켜볼 것' }
const pointsEach = 5

/** Sorts the findings, the lines "[severity] text", under three headings. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  if (!prompt.system.includes('통합 일정의 충돌과 위험')) return undefined
  const lines = questionOf(prompt).split('\n')
  const marked = (mark: string) => lines.filter((line) => line.startsWith(`[${mark}] `)).map((line) => line.slice(mark.length + 3))
  const sections = Object.entries(headings).flatMap(([severity, heading]) => {
    const points = marked(severity).slice(0, pointsEach)
    return points.length > 0 ? [`### ${heading}\n${points.map((point) => `- ${point}`).join('\n')}`] : []
  })
  return {
    prose: ['## 일정 조율안', `항목 ${marked('항목')[0]}건에서 충돌·위험 **${lines.length - 1}건**을 찾았습니다.`, ...sections].join(
      '\n\n',
    ),
  }
}
