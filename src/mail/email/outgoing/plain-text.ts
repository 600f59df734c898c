import { escapeMailHtml, findAttribute, removeTags, replaceOpeningTags } from './tags'

const lineBreakTag = /<br\s*\/?>/gi
const characters: Record<string, string> = { '&nbsp;': ' ', '&lt;': '<', '&gt;': '>', '&quot;': '"', '&#39;': "'", '&amp;': '&' }

const altOf = (attributes: string) => findAttribute(attributes, 'alt')?.value ?? ''

const [rowMark, cellMark] = ['\f', '\v']

function markCells(html: string): string {
  const marked = replaceOpeningTags(html, 'tr', () => rowMark)
  return ['td', 'th'].reduce((text, name) => replaceOpeningTags(text, name, () => cellMark), marked)
}

/** Rows begin a line, and cells stand apart, however the table was written. */
function spaceCells(gap: string): string {
  const row = gap.lastIndexOf(rowMark)
  const cells = gap.slice(row + 1).split(cellMark).length - 1
  if (row >= 0) return `\n${'\t'.repeat(Math.max(cells - 1, 0))}`
  return cells > 0 ? '\t'.repeat(cells) : gap
}

/** What is left when the tags have gone, without runs of blanks at line ends or of empty lines. */
function remainingText(html: string): string {
  return removeTags(markCells(html))
    .replace(/(?<!\s)\s+/g, spaceCells)
    .replace(/&(?:nbsp|lt|gt|quot|#39|amp);/gi, (reference) => characters[reference.toLowerCase()] ?? reference)
    .replace(/(?<![ \t])[ \t]+\n/g, '\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()
}

/** The text form of a body that was written here: rules, list items and quotes leave their marks. */
export function htmlToPlainText(html: string): string {
  let text = html.replace(/<(script|style)[\s>][\s\S]*?(?:<\/\1\s*>|$)/gi, '')
  text = replaceOpeningTags(text, 'img', altOf).replace(lineBreakTag, '\n')
  text = replaceOpeningTags(text, 'hr', () => '\n———\n')
  text = replaceOpeningTags(text, 'li', () => '\n- ')
  text = replaceOpeningTags(text, 'blockquote', () => '\n')
  return remainingText(text.replace(/<\/(?:p|div|tr|h[1-6]|pre|blockquote|ul|ol)>/gi, '\n'))
}

/** A lighter text form, for a header, a signature and the mail that is quoted. */
export function htmlToText(html: string): string {
  const lines = html.replace(lineBreakTag, '\n').replace(/<\/(?:p|div|tr|li|h[1-6])>/gi, '\n')
  const oneLine = (alt: string) => (alt.includes('\n') ? '' : alt)
  return remainingText(replaceOpeningTags(lines, 'img', (attributes) => oneLine(altOf(attributes))))
}

/** Plain text as the editor's paragraphs. */
export function textToParagraphHtml(text: string): string {
  if (!text) return ''
  return text
    .split(/\r?\n/)
    .map((line) => `<p>${line.trim() ? escapeMailHtml(line) : ''}</p>`)
    .join('')
}

/** Whether a body holds nothing worth sending. */
export function isHtmlBodyEmpty(html: string | null | undefined): boolean {
  if (!html) return true
  if (/<(?:img|hr|table)[\s/>]/i.test(html)) return false
  return !removeTags(html)
    .replace(/&nbsp;/gi, ' ')
    .trim()
}
