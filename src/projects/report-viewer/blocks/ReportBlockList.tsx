import { classes } from '~/foundation/kit/classes'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { entryOf } from '~/foundation/store/entry-of'
import { Caption } from '../Caption'
import { ReportChartBlock } from '../charts/ReportChartBlock'
import type { BlockContext } from '../portal'
import { Inline, ReportContext } from './inline'
import { CardsBlock, KeyValueBlock, ListBlock, MetricsBlock, TagsBlock } from './lists'
import { LiveComponentBlock, VideoBlock } from './media'
import type { Block, BlockOf } from './records'
import { BeforeAfterBlock, TableBlock } from './tables'

export function ReportBlockList({ blocks, portalBase, token }: BlockContext & { blocks: Block[] }) {
  return (
    <ReportContext value={{ portalBase, token }}>
      <div className="flex flex-col gap-4 text-body">
        {blocks.map((block, index) => (
          <RowBoundary key={index} record={block} className="">
            <ReportBlock block={block} />
          </RowBoundary>
        ))}
      </div>
    </ReportContext>
  )
}

function ReportBlock({ block }: { block: Block }) {
  switch (block.type) {
    case 'lead':
      return <Paragraph text={block.text} className="text-[15px] leading-relaxed" />
    case 'p':
      return <Paragraph text={block.text} className="text-[13.5px] leading-relaxed" />
    case 'h2':
      return <h2 className="mt-4 text-heading text-ink">{block.text}</h2>
    case 'h3':
      return <h3 className="mt-2 text-ink text-title">{block.text}</h3>
    case 'list':
      return <ListBlock {...block} />
    case 'kvList':
      return <KeyValueBlock {...block} />
    case 'table':
      return <TableBlock {...block} />
    case 'metricRow':
      return <MetricsBlock {...block} />
    case 'chart':
      return <ReportChartBlock {...block} />
    case 'note':
      return <NoteBlock {...block} />
    case 'callout':
      return <CalloutBlock {...block} />
    case 'tags':
      return <TagsBlock {...block} />
    case 'code':
      return <CodeBlock {...block} />
    case 'video':
      return <VideoBlock {...block} />
    case 'cards':
      return <CardsBlock {...block} />
    case 'beforeAfter':
      return <BeforeAfterBlock {...block} />
    case 'customComponent':
      return <LiveComponentBlock {...block} />
    case 'divider':
      return <hr className="border-line" />
  }
}

function Paragraph({ text, className }: { text: string; className: string }) {
  return (
    <p className={className}>
      <Inline text={text} />
    </p>
  )
}

const noteRules = { warn: 'border-amber-500', success: 'border-emerald-500' }

function NoteBlock({ tone, title, text }: BlockOf<'note'>) {
  return (
    <aside className={classes('border-l-3 bg-sunken px-3 py-2', entryOf(noteRules, tone) ?? 'border-indigo-500')}>
      <Caption text={title} />
      <Paragraph text={text} className="text-[12.5px]" />
    </aside>
  )
}

function CalloutBlock({ text, cite }: BlockOf<'callout'>) {
  return (
    <blockquote className="flex flex-col gap-1 border-ink border-l-3 py-1 pl-4">
      <Paragraph text={text} className="text-[15px] text-ink leading-relaxed" />
      {cite && (
        <footer>
          <Caption text={`— ${cite}`} />
        </footer>
      )}
    </blockquote>
  )
}

function CodeBlock({ text, caption }: BlockOf<'code'>) {
  return (
    <figure className="flex flex-col gap-1.5">
      <Caption text={caption} />
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keyboard. */}
      <pre tabIndex={0} className="overflow-x-auto rounded-8 bg-ink p-3 font-mono text-slate-100 text-small">
        {text}
      </pre>
    </figure>
  )
}
