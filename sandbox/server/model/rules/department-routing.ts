import { type Prompt, questionOf, type RuleAnswer } from '../rule'

/** By how many words of a description the message has. */
const confidences = [0, 0.7, 0.85, 0.95]
const fillers = ['관련', '업무', '담당', '기타']

function wordsOf(description: string): string[] {
  const words = description.toLowerCase().match(/[\p{L}\p{N}]{2,}/gu) ?? []
  const withoutParticles = words.map((word) => word.replace(/(?<=..)[과와을를의]$/, ''))
  return [...new Set(withoutParticles)].filter((word) => !fillers.includes(word))
}

/** A department, listed as "- slug: description", concerns a message that shares words with its description. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  if (!prompt.system.startsWith('부서 분류')) return undefined
  const text = questionOf(prompt).toLowerCase()
  const matches = [...prompt.system.matchAll(/^- (\S+): (.*)$/gm)].flatMap(([, slug, description = '']) => {
    const shared = wordsOf(description).filter((word) => text.includes(word))
    if (shared.length === 0) return []
    return { slug, confidence: confidences[shared.length] ?? confidences.at(-1), reason: `업무 설명과 겹치는 말: ${shared.join(', ')}` }
  })
  return { json: { matches } }
}
