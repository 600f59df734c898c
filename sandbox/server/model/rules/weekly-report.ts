import { type Prompt, questionOf, type RuleAnswer, standInNotice } from '../rule'

const quotesPerSection = 4

function sectionOf(message: string): string {
  if (/문제|지연|오류|늦어|안 됩니다/.test(message)) return 'issues'
  return /다음 주|예정|내일|할게요|하겠습니다/.test(message) ? 'plans' : 'done'
}

/** Quotes the latest lines "[message] text", sorted by their words, and every "[commit address] title" or "[pull …" as done. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  if (!prompt.system.startsWith('주간보고 초안')) return undefined
  const lines = [...questionOf(prompt).matchAll(/^\[\w+(?: (\S+))?\] (.*)$/gm)].map(([, ref, text = '']) => ({ text, ref }))
  const quotes = (section: string) => lines.filter(({ text, ref }) => !ref && sectionOf(text) === section).slice(-quotesPerSection)
  return {
    json: {
      done: [...quotes('done'), ...lines.filter(({ ref }) => ref)],
      plans: quotes('plans'),
      issues: quotes('issues'),
      notes: lines.length > 0 ? [{ text: standInNotice }] : [],
    },
  }
}
