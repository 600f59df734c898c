import { matching, type Prompt, questionOf, type RuleAnswer } from '../rule'

const request = /부탁|주세요|바랍니다|까지|회신|확인해|보내 ?주|please|by \w+day/i

const facts = [
  { label: '금액', pattern: /₩ ?[\d,]+|[\d,]+ ?(?:만 ?)?원/g },
  { label: '날짜', pattern: /\d{4}-\d\d-\d\d|\d{1,2}월 ?\d{1,2}일|\d{1,2}\/\d{1,2}/g },
  { label: '번호', pattern: /\b[A-Z]{2,}-[\d-]+\b/g },
]

const listed = (lines: string[]) => lines.map((line) => `- ${line}`).join('\n')

/** Quotes and counts what the prompt holds of a mail. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  const mail = prompt.system.split('===== 이메일 =====\n')[1]
  if (mail === undefined) return undefined
  const [head = '', ...paragraphs] = mail.split('\n\n')
  const field = (name: string) => new RegExp(`^${name}: (.*)`, 'm').exec(head)?.[1] ?? ''
  const sender = field('보낸사람').replace(/ <.*/, '')
  const sentences = paragraphs
    .join('\n')
    .split(/\n|(?<=[.!?])\s+/)
    .map((sentence) => sentence.trim())
    .filter((sentence) => sentence.length > 3 && !sentence.startsWith('>'))

  const question = questionOf(prompt)
  if (question.includes('번역')) return { prose: '번역하는 규칙은 없습니다.' }
  if (question.includes('답장')) {
    return { prose: `${sender} 님, 안녕하세요.\n\n"${field('제목')}" 메일 잘 받았습니다. 확인하고 다시 연락드리겠습니다.\n\n감사합니다.` }
  }
  if (question.includes('할 일')) {
    const tasks = sentences.filter((sentence) => request.test(sentence))
    return { prose: tasks.length > 0 ? listed(tasks) : '무엇을 해 달라는 문장이 없습니다.' }
  }
  if (question.includes('핵심 정보')) {
    const rows = facts.flatMap(({ label, pattern }) => {
      const found = [...new Set(sentences.flatMap((sentence) => sentence.match(pattern) ?? []))]
      return found.length > 0 ? [`| ${label} | ${found.join(', ')} |`] : []
    })
    return { prose: ['| 항목 | 내용 |', '| --- | --- |', `| 보낸사람 | ${sender} |`, ...rows].join('\n') }
  }
  if (/요약|핵심/.test(question)) {
    const points = sentences.slice(0, 3).map((sentence, place) => `${place + 1}. ${sentence}`)
    return { prose: `**${field('제목')}** — 본문 ${sentences.length}문장 가운데 첫 문장들입니다.\n\n${points.join('\n')}` }
  }
  const quotes = matching(sentences, question, (sentence) => sentence, 3)
  return quotes.length > 0 ? { prose: `메일에 이렇게 쓰여 있습니다.\n\n${listed(quotes)}` } : undefined
}
