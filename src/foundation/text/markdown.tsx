import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { ExternalLink } from './ExternalLink'
import { type InlineToken, splitFencedCode, tokenizeInline } from './markdown-tokens'
import { ScrollingCode } from './ScrollingCode'
import { countMatches, HighlightedText, type SearchOptions } from './search-hits'

/**
 * A message body: fenced code blocks, and between them inline marks. The box around it keeps white space
 * (`whitespace-pre-wrap`), so line breaks show as typed.
 */
export function renderMessageBody(text: string | null | undefined, options: SearchOptions = {}): ReactNode[] {
  if (!text) return []
  return splitFencedCode(text).flatMap(({ kind, value }, index, segments) => {
    if (kind === 'text') return inlineElements(value, options, `${index}.`)
    const lineGoesOn = !/^\r?\n/.test(segments[index + 1]?.value ?? '')
    return (
      <CodeBlock key={`block ${index}`} lineGoesOn={lineGoesOn}>
        {plainText(value, options)}
      </CodeBlock>
    )
  })
}

/** Text of one paragraph, such as a title: code, bold, italic, strike-through and web addresses. */
export function renderInline(text: string | null | undefined, options: SearchOptions = {}): ReactNode[] {
  return text ? inlineElements(text, options, '') : []
}

function inlineElements(text: string, options: SearchOptions, keyPrefix: string): ReactNode[] {
  return tokenizeInline(text).map((token, index) => inlineElement(token, options, keyPrefix + index))
}

function inlineElement(token: InlineToken, options: SearchOptions, key: string): ReactNode {
  switch (token.kind) {
    case 'text':
      return plainText(token.value, options, key)
    case 'bold':
      return (
        <strong key={key} className="font-semibold">
          {renderInline(token.value, options)}
        </strong>
      )
    case 'italic':
      return <em key={key}>{renderInline(token.value, options)}</em>
    case 'strike':
      return (
        <del key={key} className="text-muted">
          {renderInline(token.value, options)}
        </del>
      )
    case 'code':
      return (
        <code key={key} className="rounded-4 bg-indigo-50 px-1 py-px font-mono text-[0.92em]">
          {plainText(token.value, options)}
        </code>
      )
    case 'link':
      return (
        <ExternalLink key={key} href={token.href}>
          {plainText(token.value, options)}
        </ExternalLink>
      )
  }
}

/**
 * While nobody searches, text is just text. Otherwise each stretch gets the number of its first hit here, in reading
 * order, so that rendering it again cannot count twice.
 */
function plainText(text: string, options: SearchOptions, key?: string): ReactNode {
  const { highlight, counterRef } = options
  if (!highlight) return text
  const firstHit = counterRef && { current: counterRef.current }
  if (counterRef) counterRef.current += countMatches(text, highlight)
  return <HighlightedText key={key} text={text} options={{ ...options, counterRef: firstHit }} />
}

/** A line break right after the block would show as an empty line, so what follows moves up by about as much. */
function CodeBlock({ lineGoesOn, children }: { lineGoesOn: boolean; children: ReactNode }) {
  return (
    <ScrollingCode
      className={classes(
        'mt-1 overflow-x-auto rounded-8 border border-line bg-sunken px-3 py-2 font-mono text-[0.92em] leading-[1.55] whitespace-pre',
        lineGoesOn ? 'mb-1' : '-mb-4.5',
      )}
    >
      {children}
    </ScrollingCode>
  )
}
