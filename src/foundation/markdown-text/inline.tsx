import type { ReactNode } from 'react'
import { InlineCode } from '../kit/marks/InlineCode'
import { ExternalLink } from '../text/ExternalLink'

const codeSpan = /(`[^`]+`)/
/** Of forms that begin at the same place the first wins. They do not nest. */
const mark = /(\*\*[^*]+\*\*|__[^_]+__|\*[^*]+\*|_[^_]+_|~~[^~]+~~|\[[^\]]+\]\([^)]+\))/

/** The elements of one line: its code spans, and the marks between them. */
export function renderMarkdownTextInline(text: string, keyPrefix: string): ReactNode[] {
  return text.split(codeSpan).flatMap((piece, place) => {
    const key = `${keyPrefix}-${place}`
    if (piece.length < 2 || !piece.startsWith('`') || !piece.endsWith('`')) return renderInlineMarkdown(piece, key)
    return <InlineCode key={key}>{piece.slice(1, -1)}</InlineCode>
  })
}

/** The marks of a text without code spans. */
function renderInlineMarkdown(text: string, keyPrefix: string): ReactNode[] {
  // Splitting at a captured pattern puts the forms at the odd places.
  return text.split(mark).map((piece, place) => (place % 2 === 0 ? piece : <Mark key={`${keyPrefix}-${place}`} form={piece} />))
}

function Mark({ form }: { form: string }) {
  if (form.startsWith('**') || form.startsWith('__')) return <strong className="font-semibold">{form.slice(2, -2)}</strong>
  if (form.startsWith('~~')) return <del className="opacity-70">{form.slice(2, -2)}</del>
  if (!form.startsWith('[')) return <em>{form.slice(1, -1)}</em>
  const labelEnd = form.indexOf('](')
  return <ExternalLink href={form.slice(labelEnd + 2, -1)}>{form.slice(1, labelEnd)}</ExternalLink>
}
