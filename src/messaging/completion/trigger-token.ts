/** "@" names a person, "#" a channel, "^" a due date. */
export type Trigger = '@' | '#' | '^'

export interface TriggerToken {
  trigger: Trigger
  /** What stands between the trigger and the caret. */
  query: string
  /** The trigger's offset. */
  tokenStart: number
  /** The end of the word, which may lie behind the caret. */
  tokenEnd: number
}

const tokenBeforeCaret = /(?:^|\s)([@#^])([^\s@#^]*)$/

const isTrigger = (text: string | undefined): text is Trigger => text === '@' || text === '#' || text === '^'

/** The marked word that the caret stands in. A mark inside a word, as in a mail address, begins none. */
export function findTriggerToken(text: string, caret: number): TriggerToken | null {
  const [, trigger, query = ''] = tokenBeforeCaret.exec(text.slice(0, caret)) ?? []
  if (!isTrigger(trigger)) return null
  const restOfWord = /^\S*/.exec(text.slice(caret))?.[0] ?? ''
  return { trigger, query, tokenStart: caret - query.length - 1, tokenEnd: caret + restOfWord.length }
}
