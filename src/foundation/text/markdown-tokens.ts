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

interface InlineMark {
  kind: Exclude<InlineToken['kind'], 'text'>
  /** Finds the next one. */
  next: RegExp
  /** Reads it at one place. Right after another mark it may also begin where the letter before would forbid it. */
  here: RegExp
}

/** Of two marks that start at the same place, the earlier one in this table wins. */
const inlineMarks: InlineMark[] = [
  { kind: 'code', next: /`[^`]+`/g, here: /`([^`]+)`/y },
  { kind: 'bold', next: /\*\*[^*]+\*\*/g, here: /\*\*([^*]+)\*\*/y },
  { kind: 'strike', next: /~~[^~]+~~/g, here: /~~([^~]+)~~/y },
  { kind: 'italic', next: /(?<!\w)_[^_]+_(?!\w)/g, here: /_([^_]+)_(?!\w)/y },
  { kind: 'italic', next: /(?<!\*)\*[^*]+\*(?!\*)/g, here: /\*([^*]+)\*(?!\*)/y },
  { kind: 'link', next: /https?:\/\/[^\s<>)]/g, here: /(https?:\/\/[^\s<>)]+)/y },
]

/** Most messages hold none of the marks and need no search. */
const mayHoldMarks = /[`*~_]|http/

function execAt(pattern: RegExp, text: string, place: number): RegExpExecArray | null {
  pattern.lastIndex = place
  return pattern.exec(text)
}

/** Each kind of mark is searched for again only once the last one found is behind: a long log holds thousands. */
export function tokenizeInline(text: string): InlineToken[] {
  const tokens: InlineToken[] = []
  const marks = mayHoldMarks.test(text) ? inlineMarks.map((mark) => ({ ...mark, place: -1 })) : []
  let end = 0
  while (end < text.length) {
    let start = text.length
    let first: InlineMark | undefined
    for (const mark of marks) {
      if (mark.place < end) mark.place = execAt(mark.next, text, end)?.index ?? text.length
      const place = execAt(mark.here, text, end) ? end : mark.place
      if (place < start) {
        start = place
        first = mark
      }
    }
    if (start > end) tokens.push({ kind: 'text', value: text.slice(end, start) })
    const value = first && execAt(first.here, text, start)?.[1]
    if (!first || value === undefined) break
    tokens.push(first.kind === 'link' ? { kind: 'link', value, href: value } : { kind: first.kind, value })
    end = first.here.lastIndex
  }
  return tokens
}
