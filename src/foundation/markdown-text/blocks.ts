/**
 * Splits text into a flat list of blocks, working line by line. `markdownBlocks` keeps a position
 * and offers it to the rules in `blockRules`; a rule returns its block with the line after it, or
 * undefined to pass. Lines no rule wants are gathered into paragraphs, and blank lines only
 * separate. The rules are stateless and must return an `end` beyond `at`, or the loop would not
 * advance.
 */
export type MarkdownBlock =
  | { kind: 'code'; text: string }
  | { kind: 'table'; header: string[]; rows: string[][] }
  | { kind: 'heading'; level: number; text: string }
  | { kind: 'rule' }
  | { kind: 'quote'; lines: string[] }
  | { kind: 'list'; numbered: boolean; items: string[] }
  | { kind: 'paragraph'; lines: string[] }

/** A block and the line at which the next one may begin. */
type Found = { block: MarkdownBlock; end: number }
type BlockRule = (lines: string[], at: number) => Found | undefined

const fence = /^\s*```/
const headingMarker = /^(#{1,6})\s+/
const ruleLine = /^(-{3,}|\*{3,}|_{3,})$/
const quoteMarker = /^\s*>\s?/
/**
 * The digits are captured only for numbered items, which is how `list` tells the two sorts apart.
 */
const listMarker = /^\s*(?:[-*+]|(\d+)\.)\s+/

function markdownTableCells(line: string): string[] {
  // Outer pipes go first, so "| a | b |" gives two cells rather than four.
  const cells = line.trim().replace(/^\|/, '').replace(/\|$/, '').split('|')
  return cells.map((cell) => cell.trim())
}

function isMarkdownTableSeparator(line: string): boolean {
  return line.includes('-') && /^[\s:|-]+$/.test(line)
}

/** The lines from `from` on, up to the first that does not belong to them. */
function linesWhile(lines: string[], from: number, belongs: (line: string, at: number) => boolean): string[] {
  let end = from
  while (end < lines.length && belongs(lines[end] ?? '', end)) end++
  return lines.slice(from, end)
}

const code: BlockRule = (lines, at) => {
  if (!fence.test(lines[at] ?? '')) return
  const body = linesWhile(lines, at + 1, (line) => !fence.test(line))
  // The 2 counts both fences. Without a closing one the block takes the rest of the text and `end`
  // lies one past the last line, which the loop accepts.
  return { block: { kind: 'code', text: body.join('\n') }, end: at + body.length + 2 }
}

const table: BlockRule = (lines, at) => {
  const head = lines[at] ?? ''
  if (!head.includes('|') || !isMarkdownTableSeparator(lines[at + 1] ?? '')) return
  const header = markdownTableCells(head)
  const body = linesWhile(lines, at + 2, (line) => line.includes('|'))
  // Fits each row to the header: under two columns "1|2|3" loses its 3, and "|4|" becomes "4" and
  // "".
  const rows = body.map(markdownTableCells).map((cells) => header.map((_, column) => cells[column] ?? ''))
  return { block: { kind: 'table', header, rows }, end: at + body.length + 2 }
}

const heading: BlockRule = (lines, at) => {
  const line = lines[at] ?? ''
  const [marker, hashes] = headingMarker.exec(line) ?? []
  if (!marker || !hashes) return
  return { block: { kind: 'heading', level: hashes.length, text: line.slice(marker.length) }, end: at + 1 }
}

const rule: BlockRule = (lines, at) => (ruleLine.test(lines[at]?.trim() ?? '') ? { block: { kind: 'rule' }, end: at + 1 } : undefined)

const quote: BlockRule = (lines, at) => {
  const quoted = linesWhile(lines, at, (line) => quoteMarker.test(line))
  if (quoted.length === 0) return
  return { block: { kind: 'quote', lines: quoted.map((line) => line.replace(quoteMarker, '')) }, end: at + quoted.length }
}

const list: BlockRule = (lines, at) => {
  const first = listMarker.exec(lines[at] ?? '')
  if (!first) return
  const items = linesWhile(lines, at, (line) => listMarker.test(line)).map((line) => line.replace(listMarker, ''))
  // The first item alone decides the numbering; a bullet after "3. a" joins the numbered list.
  return { block: { kind: 'list', numbered: first[1] !== undefined, items }, end: at + items.length }
}

/** The first that applies takes the line. */
const blockRules = [code, table, heading, rule, quote, list]

function markedBlock(lines: string[], at: number): Found | undefined {
  for (const blockRule of blockRules) {
    const found = blockRule(lines, at)
    if (found) return found
  }
}

export function markdownBlocks(text: string): MarkdownBlock[] {
  const lines = text.split(/\r?\n/)
  const blocks: MarkdownBlock[] = []
  let at = 0
  while (at < lines.length) {
    const marked = markedBlock(lines, at)
    if (marked) {
      blocks.push(marked.block)
      at = marked.end
      continue
    }
    // Trying the rules at each line lets a block interrupt a paragraph without a blank line
    // between.
    const paragraph = linesWhile(lines, at, (line, place) => line.trim() !== '' && !markedBlock(lines, place))
    if (paragraph.length > 0) blocks.push({ kind: 'paragraph', lines: paragraph })
    // A blank line yields an empty paragraph, so at least 1 is added to get past it.
    at += Math.max(1, paragraph.length)
  }
  return blocks
}
