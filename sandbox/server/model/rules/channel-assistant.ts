import { type Prompt, questionOf, type RuleAnswer } from '../rule'

const decision = /합니다|할게요|하겠습니다|확정|결정|까지|부탁/

/** The lines "name: text" below a heading. Of a longer message only the first line counts. */
function linesUnder(heading: string, system: string): string[] {
  const [, section = ''] = system.split(`\n[${heading}]\n`)
  return (section.split('\n\n[')[0] ?? '').split('\n').filter((line) => /^(- )?[^:]{1,30}: \S/.test(line))
}

const listed = (lines: string[]) => lines.map((line) => `- ${line.replace(/^- /, '')}`).join('\n')

/** Quotes what the prompt holds of a channel. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  if (!prompt.system.includes('채널 대화를 돕는 비서')) return undefined
  const recent = linesUnder('최근 대화', prompt.system)
  const question = questionOf(prompt)
  if (question.includes('답장')) {
    const [name, ...text] = (recent.at(-1) ?? '').split(': ')
    return { prose: name ? `${name} 님, "${text.join(': ')}" 확인했습니다.` : '답할 대화가 없습니다.' }
  }
  if (question.includes('할 일')) {
    const decisions = recent.filter((line) => decision.test(line))
    return { prose: decisions.length > 0 ? listed(decisions) : '결정이나 할 일로 읽히는 말이 없습니다.' }
  }
  if (/요약|진행/.test(question)) return { prose: `최근 대화 ${recent.length}개 가운데 마지막입니다.\n\n${listed(recent.slice(-5))}` }
  const found = linesUnder('질문 관련 메시지', prompt.system)
  return found.length > 0 ? { prose: `채널에 이런 말이 있습니다.\n\n${listed(found)}` } : undefined
}
