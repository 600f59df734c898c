import { Fragment, type ResolvedPos, Slice } from '@tiptap/pm/model'
import { htmlToPlainText } from '../outgoing/plain-text'

/** Wide enough to tell cells apart, in programs too that show several blanks as one. */
const cellGap = ' \u00a0 '
const blocks = 'p, div, h1, h2, h3, h4, h5, h6, pre, blockquote, center'

const hasSeveralLines = ({ innerHTML }: Element) => htmlToPlainText(innerHTML.replace(/\s+/g, ' ')).includes('\n')

function lineOf(cells: Element[]): Element {
  const line = document.createElement('p')
  for (const cell of cells) {
    for (const block of cell.querySelectorAll(blocks)) block.replaceWith(...block.childNodes)
    for (const lineBreak of cell.querySelectorAll('br')) lineBreak.remove()
    if (cell !== cells[0]) line.append(cellGap)
    line.append(...cell.childNodes)
  }
  return line
}

function contentOf(part: Element): Element {
  const content = document.createElement('div')
  content.append(...part.childNodes)
  return content
}

function linesOfRow({ cells }: HTMLTableRowElement): Element[] {
  const parts = [...cells]
  return parts.length < 2 || parts.some(hasSeveralLines) ? parts.map(contentOf) : [lineOf(parts)]
}

/** The editor knows no tables: their rows become lines, and a table that only gives a page its layout is taken out. */
export function tablesToLines(html: string): string {
  if (!/<table/i.test(html)) return html
  const page = new DOMParser().parseFromString(html, 'text/html')
  // The inner ones first.
  for (const table of [...page.querySelectorAll('table')].reverse()) {
    const caption = table.caption ? [contentOf(table.caption)] : []
    table.replaceWith(...caption, ...[...table.rows].flatMap(linesOfRow))
  }
  return page.body.innerHTML
}

/** Pasted plain text, with its empty lines. */
export function textToSlice(text: string, place: ResolvedPos): Slice {
  const { schema } = place.doc.type
  const marks = place.marks()
  const paragraphs = text.split(/\r\n?|\n/).map((line) => schema.node('paragraph', null, line ? schema.text(line, marks) : []))
  return Slice.maxOpen(Fragment.from(paragraphs))
}
