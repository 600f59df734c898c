import { createContext, type ReactNode, use } from 'react'
import { InlineCode } from '~/foundation/kit/marks/InlineCode'
import { ExternalLink } from '~/foundation/text/ExternalLink'
import { linkAddress, runsScript } from '~/foundation/text/links'
import { type BlockContext, resolveReportUrl } from '../portal'

export const ReportContext = createContext<BlockContext>({ portalBase: '', token: '' })

const reportInlinePattern = /!\[([^\]]*)\]\(([^)]+)\)|\[([^\]]+)\]\(([^)]+)\)|\*\*([^*]+)\*\*|`([^`]+)`/g

/** A text with pictures, links, bold and code runs. Markup does not nest, and all else stays text. */
export function Inline({ text }: { text: string }) {
  return renderReportInline(text, use(ReportContext))
}

function renderReportInline(text: string, context: BlockContext): ReactNode[] {
  const pieces: ReactNode[] = []
  let done = 0
  for (const match of text.matchAll(reportInlinePattern)) {
    pieces.push(text.slice(done, match.index), markupOf(match, context))
    done = match.index + match[0].length
  }
  return [...pieces, text.slice(done)]
}

function markupOf(match: RegExpExecArray, context: BlockContext): ReactNode {
  const [, alt, picture, label, link, bold, code] = match
  const key = match.index
  if (picture) {
    const src = resolveReportUrl(picture, context)
    return <img key={key} src={src} alt={alt} className="my-2 block max-h-96 max-w-full rounded-8 border border-line" />
  }
  if (link) return <ReportLink key={key} href={resolveReportUrl(link, context)} label={label} />
  if (code) return <InlineCode key={key}>{code}</InlineCode>
  return (
    <strong key={key} className="font-semibold">
      {bold}
    </strong>
  )
}

const linkLook = 'text-accent-ink underline'

/** The host opens web and mail addresses; any other is left to the browser, unless it would run script. */
function ReportLink({ href, label }: { href: string; label: ReactNode }) {
  if (runsScript(href)) return label
  if (linkAddress(href, { needsScheme: true }))
    return (
      <ExternalLink href={href} className={linkLook}>
        {label}
      </ExternalLink>
    )
  return (
    <a href={href} target="_blank" rel="noopener noreferrer" className={linkLook}>
      {label}
    </a>
  )
}
