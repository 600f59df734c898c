import { type Prompt, questionOf, type RuleAnswer } from '../rule'

const mostPoints = 5
const longestSubject = 60

/** The lines "[원본 요청] name: text" and "[답글] name: text". Of a longer message only the first line counts. */
function saidUnder(mark: '원본 요청' | '답글', question: string): { name: string; text: string }[] {
  return [...question.matchAll(new RegExp(`^\\[${mark}\\] (.+?): (.*)`, 'gm'))].map(([, name = '', text = '']) => ({ name, text }))
}

/** Sums a thread up by quoting it, and drafts a reply that names what it answers. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  const question = questionOf(prompt)
  const [parent] = saidUnder('원본 요청', question)
  if (!parent) return undefined
  const replies = saidUnder('답글', question)

  if (prompt.system.includes('스레드 요약')) {
    const points = replies.slice(-mostPoints).map(({ name, text }) => `- ${name}: ${text}`)
    return { prose: [`(1) ${parent.name}: ${parent.text}`, '(2)', ...points, `(3) 답글 ${replies.length}개가 달렸습니다.`].join('\n') }
  }

  if (!prompt.system.includes('스레드 답글')) return undefined
  const wish = /^\[추가 요청\]\n(.+)/m.exec(question)?.[1]
  const lines = [
    `${parent.name} 님, "${parent.text.slice(0, longestSubject)}" 건 확인했습니다.`,
    replies.length > 0 ? `지금까지 답글 ${replies.length}개를 참고해 정리하겠습니다.` : '자세한 내용을 확인한 뒤 다시 말씀드리겠습니다.',
    ...(wish ? [`(요청하신 방향: ${wish})`] : []),
  ]
  return { prose: lines.join('\n') }
}
