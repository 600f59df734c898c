interface Segment {
  kind: 'text' | 'code'
  value: string
}

export type InlineToken =
  { kind: 'text' | 'code' | 'bold' | 'strike' | 'italic'; value: string } | { kind: 'link'; value: string; href: string }

/**
 * Backticks, an optional language word, a line break, then everything up to the next three backticks. Blanks can match
 * in one way only, so that a long run of them costs nothing.
 */
const fencedBlock = /```[ \t]*(?:[A-Za-z0-9_+#.-]+[ \t]*)?\r?\n([\s\S]*?)```/g

/** Splits a message body at its fenced code blocks. */
export function splitFencedCode(text: string): Segment[] {
  const segments: Segment[] = []
  let end = 0
  for (const block of text.matchAll(fencedBlock)) {
    if (block.index > end) segments.push({ kind: 'text', value: text.slice(end, block.index) })
    segments.push({ kind: 'code', value: (block[1] ?? '').replace(/\r?\n$/, '') })
    end = block.index + block[0].length
  }
  if (end < text.length) segments.push({ kind: 'text', value: text.slice(end) })
  return segments
}

const marked =
  (kind: Exclude<InlineToken['kind'], 'link'>) =>
  (value: string): InlineToken => ({ kind, value })

/** Of two marks that start at the same place, the earlier one in this table wins. */
const inlinePatterns: [RegExp, (captured: string) => InlineToken][] = [
  [/`([^`]+)`/, marked('code')],
  [/\*\*([^*]+)\*\*/, marked('bold')],
  [/~~([^~]+)~~/, marked('strike')],
  [/(?<!\w)_([^_]+)_(?!\w)/, marked('italic')],
  [/(?<!\*)\*([^*]+)\*(?!\*)/, marked('italic')],
  [/(https?:\/\/[^\s<>)]+)/, (address) => ({ kind: 'link', value: address, href: address })],
]

/** Most messages hold none of the marks and need no search. */
const mayHoldMarks = /[`*~_]|http/

export function tokenizeInline(text: string): InlineToken[] {
  const tokens: InlineToken[] = []
  let rest = text
  while (rest) {
    const next = mayHoldMarks.test(rest) ? firstMark(rest) : null
    if (!next) {
      tokens.push({ kind: 'text', value: rest })
      break
    }
    if (next.start > 0) tokens.push({ kind: 'text', value: rest.slice(0, next.start) })
    tokens.push(next.token)
    rest = rest.slice(next.end)
  }
  return tokens
}

function firstMark(text: string): { start: number; end: number; token: InlineToken } | null {
  let first: { match: RegExpExecArray; toToken: (captured: string) => InlineToken } | null = null
  for (const [pattern, toToken] of inlinePatterns) {
    const match = pattern.exec(text)
    if (match && (!first || match.index < first.match.index)) first = { match, toToken }
  }
  if (!first) return null
  const { match, toToken } = first
  return { start: match.index, end: match.index + match[0].length, token: toToken(match[1] ?? '') }
}
