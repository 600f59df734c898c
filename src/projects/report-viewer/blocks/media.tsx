/*
 * Draws the two report blocks that bring in outside content: a video and an embedded live
 * component. Both take what they need to reach the portal from ReportContext. The video passes its
 * addresses through resolveReportUrl, while the component lets frameOf settle the address, the
 * sandbox rights and whether there is a frame at all.
 */
import { use } from 'react'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { ExternalLink } from '~/foundation/text/ExternalLink'
import { Caption } from '../Caption'
import { frameOf, resolveReportUrl } from '../portal'
import { ReportContext } from './inline'
import type { BlockOf } from './records'

export function VideoBlock({ src, poster, caption }: BlockOf<'video'>) {
  // An empty `src` or `poster` comes back from resolveReportUrl still empty, and `|| undefined`
  // then leaves the attribute out.
  const context = use(ReportContext)
  return (
    <figure className="flex flex-col gap-1.5">
      {/* biome-ignore lint/a11y/useMediaCaption: a report brings no subtitles. */}
      <video
        controls
        preload="metadata"
        src={resolveReportUrl(src, context) || undefined}
        poster={resolveReportUrl(poster, context) || undefined}
        className="w-full rounded-8 bg-black"
      />
      <Caption text={caption} />
    </figure>
  )
}

export function LiveComponentBlock({ name, caption, embedUrl, embedHeight }: BlockOf<'customComponent'>) {
  // `document.baseURI` is the base for a relative `embedUrl` and also the origin that frameOf
  // compares with, so both follow this page.
  const frame = frameOf({ embedUrl, name }, use(ReportContext).portalBase, document.baseURI)
  // This relies on a missing caption being '' and not undefined, which the template would print as
  // a word.
  const heading = `작동 컴포넌트${caption && ` · ${caption}`}`
  if (!frame) return <p className="rounded-8 bg-well p-3 text-small text-soft">{heading} — 이 화면에서 표시할 수 없습니다.</p>
  return (
    <figure className="overflow-hidden rounded-8 border border-line">
      <figcaption className="flex h-9 items-center gap-2 border-line border-b bg-sunken px-3 text-small text-soft">
        <StatusDot tone="emerald" />
        <span className="min-w-0 flex-1 truncate">{heading}</span>
        <ExternalLink href={frame.address} className="shrink-0 text-accent-ink hover:underline">
          새 창 ▸
        </ExternalLink>
      </figcaption>
      {/* The key: a frame keeps the rights it was first loaded with. */}
      <iframe
        key={frame.sandbox}
        title={caption || name || 'embedded component'}
        sandbox={frame.sandbox}
        src={frame.address}
        loading="lazy"
        className="block w-full"
        style={{ height: embedHeight }}
      />
    </figure>
  )
}
