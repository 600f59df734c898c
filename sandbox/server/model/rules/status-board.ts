import { type Prompt, questionOf, type RuleAnswer } from '../rule'

/** The facts come one a line, as "label: text". */
function factsOf(prompt: Prompt, label: string): string[] {
  return questionOf(prompt)
    .split('\n')
    .flatMap((line) => (line.startsWith(`${label}: `) ? line.slice(label.length + 2) : []))
}

/** The work board's draft of somebody's day, and its highlights of the projects: both only repeat the facts they were given. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  if (prompt.system.startsWith('오늘의 업무 초안')) {
    return { json: { today: factsOf(prompt, '한 일').join('\n'), upcoming: factsOf(prompt, '할 일').join('\n') } }
  }
  if (!prompt.system.startsWith('프로젝트 하이라이트')) return undefined
  const dueSoon = factsOf(prompt, '마감임박').map((project) => `${project} 마감이 다가옵니다.`)
  return { json: { bullets: [`진행 중인 프로젝트는 ${factsOf(prompt, '진행').length}건입니다.`, ...dueSoon.slice(0, 3)] } }
}
