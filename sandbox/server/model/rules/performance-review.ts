import { type Prompt, questionOf, type RuleAnswer, standInNotice } from '../rule'

const pointsEach = 2

/** The lines "[mark] name: figure". */
function figuresUnder(mark: '요약' | '지표' | '목표', question: string): { name: string; figure: number }[] {
  return [...question.matchAll(new RegExp(`^\\[${mark}\\] (.*): ([\\d.]+)$`, 'gm'))].map(([, name = '', figure]) => ({
    name,
    figure: Number(figure),
  }))
}

/** Names the best and the worst metrics, and the goals that are not reached. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  if (!prompt.system.includes('성과 평가의 종합의견')) return undefined
  const question = questionOf(prompt)
  const subject = /^\[대상\] (.+)/m.exec(question)?.[1]
  const summary = figuresUnder('요약', question).map(({ name, figure }) => `${name} ${figure}점`)
  const ranked = figuresUnder('지표', question)
    .sort((a, b) => b.figure - a.figure)
    .map(({ name, figure }) => `${name} ${Math.round(figure)}점`)
  return {
    json: {
      narrative: `${subject} 님: ${summary.join(', ') || '측정된 활동이 없습니다'}.\n${standInNotice}`,
      strengths: ranked.slice(0, pointsEach),
      improvements: ranked.slice(pointsEach).slice(-pointsEach),
      coaching: figuresUnder('목표', question)
        .filter(({ figure }) => figure < 100)
        .map(({ name, figure }) => `‘${name}’의 남은 ${100 - figure}%를 위한 계획을 세워 보세요.`),
    },
  }
}
