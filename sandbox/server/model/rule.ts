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

export function questionOf({ messages }: Prompt): string {
  return messages.at(-1)?.content.trim() ?? ''
}
