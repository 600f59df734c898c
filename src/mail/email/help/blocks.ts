import type { MailHelpTopic } from './topics'

export interface CalloutBlock {
  kind: 'callout'
  tone: 'info' | 'tip' | 'warning' | 'danger'
  title?: string
  text: string
}

/** Paragraphs, items, steps, table cells and a callout's text may mark a phrase as `**bold**`. */
export type HelpBlock =
  | { kind: 'heading'; text: string; level: 2 | 3 }
  | { kind: 'paragraph'; text: string }
  | { kind: 'list'; items: string[]; ordered?: boolean }
  | { kind: 'steps'; steps: { title: string; detail?: string }[] }
  | { kind: 'table'; headers: string[]; rows: string[][] }
  | { kind: 'link'; to: MailHelpTopic; label: string }
  | CalloutBlock
