/*
 * Turns a help article's blocks into elements. HelpBlocks walks the list and Block picks a
 * renderer by the block's kind. Paragraphs, items, steps, table cells and callout texts go through
 * renderBoldMarkup, while headings, table headers, callout titles and link labels are shown as
 * they stand. No state is held here: a link block hands its topic to onOpen, and the caller
 * decides what to show.
 */
import { ArrowRight, Info, Lightbulb, OctagonAlert, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import type { CalloutBlock, HelpBlock } from './blocks'
import type { MailHelpTopic } from './topics'

/** The text's pieces: what stands between two pairs of asterisks is bold. */
export function renderBoldMarkup(text: string): ReactNode[] {
  // The captured phrases stand at the odd places.
  return text.split(/\*\*([^*]+)\*\*/).map((piece, place) =>
    place % 2 === 0 ? (
      piece
    ) : (
      <strong key={place} className="font-semibold text-ink">
        {piece}
      </strong>
    ),
  )
}

interface HelpBlocksProps {
  blocks: readonly HelpBlock[]
  onOpen(topic: MailHelpTopic): void
}

/**
 * Blocks carry no id, so the JSON of the whole block is its key. An article must therefore not
 * hold the same block twice, since React needs distinct keys among siblings.
 */
export function HelpBlocks({ blocks, onOpen }: HelpBlocksProps) {
  return (
    <div className="flex flex-col gap-3 text-body text-reading">
      {blocks.map((block) => (
        <Block key={JSON.stringify(block)} block={block} onOpen={onOpen} />
      ))}
    </div>
  )
}

function Block({ block, onOpen }: { block: HelpBlock; onOpen(topic: MailHelpTopic): void }) {
  switch (block.kind) {
    case 'heading':
      // The level only changes size and margin. Both levels are an h4, one step below the h3 that
      // ArticleHead writes.
      if (block.level === 3) return <h4 className="mt-2 font-semibold text-ink first:mt-0">{block.text}</h4>
      return <h4 className="mt-3 text-ink text-title first:mt-0">{block.text}</h4>
    case 'paragraph':
      return <p>{renderBoldMarkup(block.text)}</p>
    case 'list':
      return <HelpList {...block} />
    case 'steps':
      return <HelpSteps {...block} />
    case 'table':
      return <HelpTable {...block} />
    case 'callout':
      return <HelpCallout block={block} />
    case 'link':
      return (
        <button
          type="button"
          className="flex items-center gap-1 self-start font-medium text-accent-ink hover:underline narrow:min-h-11"
          onClick={() => onOpen(block.to)}
        >
          {block.label}
          <ArrowRight size={14} />
        </button>
      )
    // A kind without a case draws nothing, and the rest of the article still shows.
    default:
      return null
  }
}

/**
 * Picks the member of the union with that kind: BlockOf<'table'> has headers and rows. A changed
 * block shape thus shows up as a type error in its renderer.
 */
type BlockOf<Kind> = Extract<HelpBlock, { kind: Kind }>

/**
 * The items are their own keys, so they must differ within one list. Without ordered the list gets
 * bullets.
 */
function HelpList({ items, ordered }: BlockOf<'list'>) {
  const List = ordered ? 'ol' : 'ul'
  return (
    <List className={classes('space-y-1 pl-5 marker:text-muted', ordered ? 'list-decimal' : 'list-disc')}>
      {items.map((item) => (
        <li key={item}>{renderBoldMarkup(item)}</li>
      ))}
    </List>
  )
}

/**
 * The number is drawn from the step's place, so place 0 shows 1 and titles need none of their own.
 * Titles are also the keys and must differ within the block.
 */
function HelpSteps({ steps }: BlockOf<'steps'>) {
  return (
    <ol className="space-y-2.5">
      {steps.map(({ title, detail }, place) => (
        <li key={title} className="flex gap-2.5">
          <span className="mt-px grid size-5 shrink-0 place-items-center rounded-full bg-accent text-caption text-white">{place + 1}</span>
          <div>
            <p>{renderBoldMarkup(title)}</p>
            {detail && <p className="text-muted text-small">{renderBoldMarkup(detail)}</p>}
          </div>
        </li>
      ))}
    </ol>
  )
}

/**
 * A cell's key is the header of its column, so headers must be distinct and a row must not be
 * longer than them. A row's key is its cells joined by commas. The table keeps a minimum width,
 * and the wrapper scrolls sideways when the pane is narrower.
 */
function HelpTable({ headers, rows }: BlockOf<'table'>) {
  return (
    <div className="overflow-x-auto rounded-8 border border-line">
      <table className="w-full min-w-110 text-left text-base">
        <thead className="bg-sunken text-small text-soft">
          <tr>
            {headers.map((header) => (
              <th key={header} className="h-8 px-3 font-medium">
                {header}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((row) => (
            <tr key={row.join()} className="border-line border-t align-top">
              {row.map((cell, column) => (
                <td key={headers[column]} className="px-3 py-2 first:whitespace-nowrap first:font-semibold first:text-ink">
                  {renderBoldMarkup(cell)}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}

/**
 * HelpCallout looks the tone up without a fallback, so a tone added to CalloutBlock needs an entry
 * here.
 */
const helpCalloutStyles = {
  info: { Icon: Info, colors: 'border-sky-200 bg-sky-50 text-sky-700' },
  tip: { Icon: Lightbulb, colors: 'border-emerald-200 bg-emerald-50 text-emerald-700' },
  warning: { Icon: TriangleAlert, colors: 'border-amber-200 bg-amber-50 text-amber-700' },
  danger: { Icon: OctagonAlert, colors: 'border-rose-200 bg-rose-50 text-rose-700' },
}

function HelpCallout({ block }: { block: CalloutBlock }) {
  const { Icon, colors } = helpCalloutStyles[block.tone]
  return (
    <div role="note" className={classes('flex gap-2 rounded-8 border p-3 text-base', colors)}>
      <Icon size={16} className="mt-0.5 shrink-0" />
      <div>
        {block.title && <p className="font-semibold">{block.title}</p>}
        <p className="text-body">{renderBoldMarkup(block.text)}</p>
      </div>
    </div>
  )
}
