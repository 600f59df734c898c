import type { ChatTurn } from '~/platform/bridge/namespaces/assistant'

/** What the stand-in for language models is sent. */
export interface Prompt {
  /** "server" is a tool of the server asking for itself; the others are the clients' ways in. */
  door: 'gateway' | 'webllm' | 'local-server' | 'server'
  /** The model that the asker wished for. */
  model?: string
  system: string
  /** The conversation, ending with the question. */
  messages: ChatTurn[]
}

/** Prose gets the notice as its last line. JSON stays as it is, in a code fence if `fenced`, as small models like to send it. */
export type RuleAnswer = { prose: string } | { json: unknown; fenced?: boolean }

/** A module in `rules/`. It knows its tool's prompt by the system text, and answers from nothing but the prompt, so that a wrong one shows. */
export interface Rule {
  /** Nothing for the prompts of other tools. */
  answer(prompt: Prompt): RuleAnswer | undefined
}

export const standInNotice = '(샌드박스의 규칙 응답입니다. 언어 모델이 아닙니다.)'

/** The model on a device may get the whole conversation as one text, whose turns are marked. */
export function questionOf({ messages }: Prompt): string {
  const text = messages.at(-1)?.content.trim() ?? ''
  const [conversation, end] = text.split(/\n\n(\[비서\])$/)
  return (end && conversation?.split(/(?:^|\n\n)\[사용자\] /).at(-1)) || text
}

const fillers = /^(최근|대화|채널|메일|이메일|알려|정리|무엇|언제|어디|누가|누구|얼마|어떻게)/

/** The words by which a text can be found; endings such as 에서 or 까지 don't count. */
function wordsOf(text: string): string[] {
  const words = text.toLowerCase().match(/[\p{L}\p{N}]{2,}/gu) ?? []
  return words
    .map((word) => word.replace(/(?<=..)(?:에서|까지|부터|으로|[은는이가을를의에과와])$/, ''))
    .filter((word) => !fillers.test(word))
}

/** Those of the texts that share most words with the question, in their order. */
export function matching<Text>(texts: readonly Text[], question: string, read: (text: Text) => string, most: number): Text[] {
  const words = wordsOf(question)
  const shared = (text: Text) => words.filter((word) => read(text).toLowerCase().includes(word)).length
  const ranked = texts.filter((text) => shared(text) > 0).sort((one, other) => shared(other) - shared(one))
  const best = new Set(ranked.slice(0, most))
  return texts.filter((text) => best.has(text))
}
